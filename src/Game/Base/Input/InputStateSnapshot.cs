using Engine.Input;

namespace Veyra.Base.Input;

/// <summary>Stores which actions are enabled while a mode is on top.</summary>
sealed class InputStateSnapshot(InputMode mode, object? owner)
{
    readonly Dictionary<InputAction, bool> states = [];

    internal InputMode Mode => mode;

    /// <summary>The panel or question that has entered the mode; null for the player's body and situation.</summary>
    internal object? Owner => owner;

    internal InputLevel Level => owner != null && mode.Level == InputLevel.Body ? InputLevel.Screen : mode.Level;

    /// <summary>Whether all actions are disabled, apart from those of the cursor, the answers to a question, and speaking.</summary>
    internal bool IsOff => !states.Any(static state =>
        state.Value && state.Key.Map.Name
            is not (nameof(PlayerControls.Cursor) or nameof(PlayerControls.LittlePop) or nameof(PlayerControls.VoiceTalk)));

    /// <summary>
    /// Calculates the state. Actions that the mode doesn't mention are as in the mode below; if there is none, they are disabled.
    /// </summary>
    internal void Rebuild(InputActions controls, InputStateSnapshot? below)
    {
        foreach (var map in controls.Maps)
            foreach (var action in map.Actions)
                states[action] = below?.states[action] ?? false;
        mode.Apply(controls, states);
    }

    internal void Enforce()
    {
        foreach (var (action, isEnabled) in states)
            action.IsEnabled = isEnabled;
    }
}
