using Engine.Input;

namespace Veyra.Base.Input;

/// Which actions are enabled while a mode is on top.
sealed class InputStateSnapshot(InputMode mode)
{
    readonly Dictionary<InputAction, bool> states = [];

    internal InputMode Mode => mode;

    /// But for the key that shows the mouse.
    internal bool IsOff => !states.Any(static state => state.Value && state.Key.Map.Name != nameof(PlayerControls.Cursor));

    /// What the mode doesn't decide stays as the actions are now.
    internal static InputStateSnapshot Take(InputActions controls, InputMode mode)
    {
        var snapshot = new InputStateSnapshot(mode);
        foreach (var map in controls.Maps)
            foreach (var action in map.Actions)
                snapshot.states[action] = action.IsEnabled;
        mode.Apply(controls, snapshot.states);
        return snapshot;
    }

    /// The mode below has changed. Without one, all is off that this mode doesn't switch on.
    internal void Rebuild(InputActions controls, InputStateSnapshot? below)
    {
        foreach (var action in states.Keys)
            states[action] = below?.states[action] ?? false;
        mode.Apply(controls, states);
    }

    internal void Enforce()
    {
        foreach (var (action, isEnabled) in states)
            action.IsEnabled = isEnabled;
    }
}
