using Engine.Input;

namespace Veyra.Base.Interface;

/// What stands on the keys that the screen names. Who plays with a gamepad reads its buttons there.
public static class KeyCaps
{
    /// Before the name of a key in a text.
    internal const char Mark = '@';

    /// Out of a screen, where Start would do as well.
    public const string Back = "Back";

    /// Of those that one needs in the streets and in a car, as PlayerControls.json binds them.
    static readonly Dictionary<string, PadButton> buttons = new()
    {
        ["Space"] = PadButton.South, ["Enter"] = PadButton.South, ["Ctrl"] = PadButton.East,
        ["Esc"] = PadButton.Start, [Back] = PadButton.East,
        ["F"] = PadButton.West, ["Shift"] = PadButton.LeftStickPress, ["L"] = PadButton.DpadUp,
        ["C"] = PadButton.RightStickPress, ["E"] = PadButton.LeftStickPress, ["M"] = PadButton.Select,
        ["X"] = PadButton.LeftShoulder, ["G"] = PadButton.RightShoulder, ["Tab"] = PadButton.DpadLeft, ["R"] = PadButton.DpadDown,
        ["Q"] = PadButton.DpadDown, ["H"] = PadButton.DpadRight, ["B"] = PadButton.DpadUp,
    };

    static readonly Dictionary<string, string> axes = new() { ["W"] = "R2", ["S"] = "L2", ["W A S D"] = "L", ["A D"] = "L1 R1", ["A / D"] = "L", ["Arrows"] = "L" };

    /// For labels.
    public static string Of(string key) => $"{Mark}{key}";

    public static bool IsOnPads(string key) => buttons.ContainsKey(key) || axes.ContainsKey(key);

    internal static string Say(string key) => Devices.PadInHand is not { } pad ? key == Back ? "Esc" : key
        : buttons.TryGetValue(key, out var button) ? pad.NameOf(button) : axes.GetValueOrDefault(key, key);
}
