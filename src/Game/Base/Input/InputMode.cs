using Engine.Input;

namespace Veyra.Base.Input;

/// <summary>
/// The actions that are available in one situation. Actions that the mode doesn't mention stay as they were in the mode below.
/// </summary>
public abstract class InputMode(string wishes, InputLevel level = InputLevel.Body)
{
    public string Name => GetType().Name;

    /// <summary>The lowest level of the mode. One that has an owner is at least at the level of screens.</summary>
    internal InputLevel Level => level;

    internal void Apply(InputActions controls, Dictionary<InputAction, bool> states)
    {
        foreach (var wish in wishes.Split(' '))
        {
            var on = wish[0] == '+';
            var path = wish[1..].Split('/');
            if (path[0] == "*")
                foreach (var map in controls.Maps)
                {
                    if (map.Name != nameof(PlayerControls.VoiceTalk))
                        Set(map.Actions, on);
                }
            else if (path.Length == 1)
                Set(controls[path[0]].Actions, on);
            else
                states[controls[path[0]][path[1]]] = on;
        }

        void Set(IReadOnlyList<InputAction> actions, bool on)
        {
            foreach (var action in actions)
                states[action] = on;
        }
    }
}
