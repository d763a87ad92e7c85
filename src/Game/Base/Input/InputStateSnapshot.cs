using Engine.Input;

namespace Veyra.Base.Input;

/// <summary>Stores which actions are enabled while a mode is on top.</summary>
sealed class InputStateSnapshot(InputMode mode)
{
    readonly Dictionary<InputAction, bool> states = [];

    internal InputMode Mode => mode;

    /// <summary>Whether all actions are disabled, apart from those of the cursor.</summary>
    internal bool IsOff => !states.Any(static state => state.Value && state.Key.Map.Name != nameof(PlayerControls.Cursor));

    /// <summary>Creates the state of a mode. Actions that the mode doesn't mention keep their current state.</summary>
    internal static InputStateSnapshot Take(InputActions controls, InputMode mode)
    {
        var snapshot = new InputStateSnapshot(mode);
        foreach (var map in controls.Maps)
            foreach (var action in map.Actions)
                snapshot.states[action] = action.IsEnabled;
        mode.Apply(controls, snapshot.states);
        return snapshot;
    }

    /// <summary>
    /// Recalculates the state after the mode below has changed. If there is none, all actions are disabled that this mode doesn't enable.
    /// </summary>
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
