using System.Text.Json;

namespace Engine.Input;

/// Everything that the player can do, read from a JSON text. All disabled at first. A fault in the text names its place.
public class InputActions
{
    readonly InputAction[] all;

    public InputActions(string json)
    {
        using var document = JsonDocument.Parse(json);
        Maps = [.. document.RootElement.GetProperty("maps").EnumerateArray().Select(static map => new InputActionMap(map))];
        all = [.. Maps.SelectMany(static map => map.Actions)];
    }

    public IReadOnlyList<InputActionMap> Maps { get; }

    public InputActionMap this[string name] =>
        Maps.FirstOrDefault(map => map.Name == name) ?? throw new KeyNotFoundException($"There is no input map '{name}'.");

    /// Once a frame, after the devices were read. A callback that throws harms only itself.
    public void Update()
    {
        foreach (var action in all)
            try
            {
                action.Update();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, $"Input {action.Map.Name}/{action.Name}");
            }
    }
}
