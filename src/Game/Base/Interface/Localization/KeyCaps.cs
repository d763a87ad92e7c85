using Engine.Input;

namespace Veyra.Base.Interface;

/// What stands on the keys that the screen names. Who plays with a gamepad reads its buttons there.
public static class KeyCaps
{
    /// Before the name of a key in a text.
    internal const char Mark = '@';

    /// Of those that one needs in the streets and in a car, as PlayerControls.json binds them.
    static readonly Dictionary<string, PadButton> buttons = new()
    {
        ["Space"] = PadButton.South, ["Enter"] = PadButton.South, ["Ctrl"] = PadButton.East,
        ["Esc"] = PadButton.Start, ["F"] = PadButton.West,
        ["C"] = PadButton.RightStickPress, ["E"] = PadButton.LeftStickPress, ["M"] = PadButton.Select,
        ["X"] = PadButton.LeftShoulder, ["G"] = PadButton.RightShoulder, ["Tab"] = PadButton.DpadLeft, ["R"] = PadButton.DpadDown,
    };

    static readonly Dictionary<string, string> triggers = new() { ["W"] = "R2", ["S"] = "L2" };

    /// For labels.
    public static string Of(string key) => $"{Mark}{key}";

    public static bool IsOnPads(string key) => buttons.ContainsKey(key) || triggers.ContainsKey(key);

    internal static string Say(string key) => Devices.PadInHand is not { } pad ? key
        : buttons.TryGetValue(key, out var button) ? pad.NameOf(button) : triggers.GetValueOrDefault(key, key);
}
