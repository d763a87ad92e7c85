using Engine.Input;

namespace Veyra.Base.Interface;

/// <summary>Names of keys as shown on the screen. While the player uses a gamepad, the names of its buttons are shown instead.</summary>
public static class KeyCaps
{
    /// <summary>First character of a text that stands for the name of a key, such as "@Back".</summary>
    internal const char Mark = '@';

    /// <summary>The key that leaves a screen. Gamepads also have Start for this.</summary>
    public const string Back = "Back";

    /// <summary>
    /// Gamepad buttons by key, for actions on foot and in vehicles. They correspond to the bindings in PlayerControls.json.
    /// </summary>
    static readonly Dictionary<string, PadButton> buttons = new()
    {
        ["Space"] = PadButton.South, ["Enter"] = PadButton.South, ["Ctrl"] = PadButton.East,
        ["Esc"] = PadButton.Start, [Back] = PadButton.East,
        ["F"] = PadButton.West, ["Shift"] = PadButton.LeftStickPress, ["L"] = PadButton.DpadUp,
        ["C"] = PadButton.RightStickPress, ["E"] = PadButton.LeftStickPress, ["M"] = PadButton.Select,
        ["X"] = PadButton.LeftShoulder, ["G"] = PadButton.RightShoulder, ["Tab"] = PadButton.DpadLeft, ["R"] = PadButton.DpadDown,
        ["Q"] = PadButton.DpadDown, ["H"] = PadButton.DpadRight, ["B"] = PadButton.DpadUp,
    };

    static readonly Dictionary<string, string> axes = new()
    {
        ["W"] = "R2", ["S"] = "L2", ["W A S D"] = "L", ["A D"] = "L1 R1", ["A / D"] = "L", ["W / S"] = "L", ["Arrows"] = "L",
    };

    /// <summary>Returns the text for a label that shows this key.</summary>
    public static string Of(string key) => $"{Mark}{key}";

    public static bool IsOnPads(string key) => buttons.ContainsKey(key) || axes.ContainsKey(key);

    internal static string Say(string key) => Devices.PadInHand is not { } pad ? key == Back ? "Esc" : key
        : buttons.TryGetValue(key, out var button) ? pad.NameOf(button) : axes.GetValueOrDefault(key, key);
}
