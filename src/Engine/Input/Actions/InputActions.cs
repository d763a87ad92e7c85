using System.Text.Json;

namespace Engine.Input;

/// <summary>All actions of the player, read from a JSON text. They are disabled at first. Throws if the text is invalid.</summary>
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

    /// <summary>
    /// Updates all actions. Called once per frame after the devices. Exceptions of listeners are logged and don't affect other actions.
    /// </summary>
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
