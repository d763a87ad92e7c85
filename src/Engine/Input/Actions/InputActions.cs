using System.Text.Json;

namespace Engine.Input;

/// <summary>All actions of the player, read from a JSON text. They are disabled at first. Throws if the text is invalid.</summary>
public class InputActions
{
    readonly InputAction[] all;

    /// <summary>Buttons of the gamepad that belong to some actions alone, with these actions.</summary>
    readonly (PadButton Button, InputAction[] Owners)[] owned;

    public InputActions(string json)
    {
        using var document = JsonDocument.Parse(json);
        Maps = [.. document.RootElement.GetProperty("maps").EnumerateArray().Select(static map => new InputActionMap(map))];
        all = [.. Maps.SelectMany(static map => map.Actions)];
        owned = [.. all.Where(static action => action.OwnButton != null).GroupBy(static action => action.OwnButton!.Value)
            .Select(static owners => (owners.Key, owners.ToArray()))];
    }

    public IReadOnlyList<InputActionMap> Maps { get; }

    public InputActionMap this[string name] =>
        Maps.FirstOrDefault(map => map.Name == name) ?? throw new KeyNotFoundException($"There is no input map '{name}'.");

    /// <summary>
    /// Updates all actions. Called once per frame after the devices. Exceptions of listeners are logged and don't affect other actions.
    /// </summary>
    public void Update()
    {
        foreach (var (button, owners) in owned)
            Control.Own(button, Array.Exists(owners, static owner => owner.IsEnabled));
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
