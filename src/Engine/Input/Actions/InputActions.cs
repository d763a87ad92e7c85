using System.Text.Json;

namespace Engine.Input;

/// <summary>All actions of the player, read from a JSON text. They are disabled at first. Throws if the text is invalid.</summary>
public class InputActions
{
    readonly InputAction[] all;

    /// <summary>Keys and buttons that belong to some actions alone, with these actions.</summary>
    readonly (Control Control, InputAction[] Owners)[] owned;

    public InputActions(string json)
    {
        using var document = JsonDocument.Parse(json);
        Maps = [.. document.RootElement.GetProperty("maps").EnumerateArray().Select(static map => new InputActionMap(map))];
        all = [.. Maps.SelectMany(static map => map.Actions)];
        owned = [.. all.SelectMany(static action => action.OwnControls, static (owner, control) => (Owner: owner, Control: control))
            .GroupBy(static pair => pair.Control.Ownership)
            .Select(static pairs => (pairs.First().Control, pairs.Select(static pair => pair.Owner).ToArray()))];
    }

    public IReadOnlyList<InputActionMap> Maps { get; }

    public InputActionMap this[string name] =>
        Maps.FirstOrDefault(map => map.Name == name) ?? throw new KeyNotFoundException($"There is no input map '{name}'.");

    /// <summary>
    /// Updates all actions. Called once per frame after the devices. Exceptions of listeners are logged and don't affect other actions.
    /// </summary>
    public void Update()
    {
        foreach (var (control, owners) in owned)
            control.Ownership!.Update(Array.Exists(owners, static owner => owner.IsEnabled), isDown: control.Read().X > 0);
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
