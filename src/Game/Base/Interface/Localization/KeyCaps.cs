using System.Text.RegularExpressions;
using Engine.Input;
using Veyra.Base.Input;

namespace Veyra.Base.Interface;

/// <summary>
/// Names of keys as shown on the screen. While the player uses a gamepad, the names of its buttons are shown instead. A label shows a key
/// with the text "@F", and a translated text with "{@F}".
/// </summary>
public static partial class KeyCaps
{
    /// <summary>First character of a text that stands for the name of a key, such as "@Back".</summary>
    internal const char Mark = '@';

    /// <summary>The key that leaves a screen. Gamepads also have Start for this.</summary>
    public const string Back = "Back";

    /// <summary>Gamepad buttons that act as keys.</summary>
    static readonly Dictionary<string, PadButton> buttons = new()
    {
        ["Enter"] = PadButton.South, ["Esc"] = PadButton.Start, [Back] = PadButton.East,
    };

    /// <summary>Actions by their key. The name of the gamepad's button is taken from the action's binding in PlayerControls.json.</summary>
    static readonly Dictionary<string, Func<PlayerControls, InputAction>> actions = new()
    {
        ["Space"] = static keys => keys.PlayerMovement.Jump, ["Ctrl"] = static keys => keys.PlayerMovement.Roll,
        ["Shift"] = static keys => keys.PlayerMovement.Sprint, ["C"] = static keys => keys.PlayerMovement.Crouch,
        ["F"] = static keys => keys.PlayerAction.Interact, ["G"] = static keys => keys.PlayerAction.Interact_G,
        ["H"] = static keys => keys.PlayerAction.Interact_H, ["R"] = static keys => keys.PlayerAction.Reload,
        ["M"] = static keys => keys.UIOperation.OpenMap, ["B"] = static keys => keys.UIOperation.OpenInventoryByPad,
        ["Tab"] = static keys => keys.UIOperation.OpenWeaponWheel, ["X"] = static keys => keys.UIOperation.OpenPoseWheelPanel,
        ["E"] = static keys => keys.Vehicle.Horn, ["L"] = static keys => keys.Vehicle.LowBeamLights,
        ["Q"] = static keys => keys.Vehicle.OpenRadioWheel, ["Y"] = static keys => keys.LittlePop.Accept,
        ["N"] = static keys => keys.LittlePop.Refuse, ["Ctrl 1-4"] = static keys => keys.Vehicle.NextSeat,
    };

    /// <summary>Keys for which gamepads have a stick, a trigger or a page of the menu.</summary>
    static readonly Dictionary<string, string> others = new()
    {
        ["W"] = "R2", ["S"] = "L2", ["A D"] = "L1 R1", ["W A S D"] = "#左摇杆",
        ["A / D"] = "#左摇杆左右", ["W / S"] = "#左摇杆上下",
        ["Arrows"] = "#左摇杆", ["F2"] = "#菜单里的社交",
    };

    /// <summary>Returns the text for a label that shows this key.</summary>
    public static string Of(string key) => $"{Mark}{key}";

    public static bool IsOnPads(string key) => buttons.ContainsKey(key) || actions.ContainsKey(key) || others.ContainsKey(key);

    internal static string Say(string key) => Devices.PadInHand is not { } pad ? key == Back ? "Esc" : key
        : others.TryGetValue(key, out var other) ? LocalizationManager.GetString(other)
        : FindButton(key) is not var (button, isHeld) ? key
        : isHeld ? LocalizationManager.GetString(Phrase.Of("长按{0}", pad.NameOf(button))) : pad.NameOf(button);

    /// <summary>Replaces each "{@F}" in a translated text by the name of the key.</summary>
    internal static string Fill(string text) => text.Contains("{@") ? Named().Replace(text, static key => Say(key.Groups[1].Value)) : text;

    static (PadButton Button, bool IsHeld)? FindButton(string key) => buttons.TryGetValue(key, out var button) ? (button, false)
        : actions.TryGetValue(key, out var find) && InputManager.IsInstanced ? find(InputManager.PlayerControls).OnPads : null;

    [GeneratedRegex(@"\{@([^}]+)\}")]
    private static partial Regex Named();
}
