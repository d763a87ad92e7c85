/*
 * Fills a tip with keyboard icons and mouse icons between two texts. Fill splits the keys by kind,
 * sets the texts, starts a refresh for either row and hides what is empty. Both refreshes share
 * one generic method, which reuses the icons of the previous tip. The two icon lists mirror what
 * the rows contain, so they must change together with them.
 */
using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>A tip such as "Press [F] to open": keys between two texts.</summary>
public sealed class KeyTipWidget : CommonTipWidget<KeyTipInfo, KeyTipWidgetView>
{
    static readonly Dictionary<KeyGuideType, string> captions = new()
    {
        [KeyGuideType.Space] = "Space", [KeyGuideType.Enter] = "Enter",
        [KeyGuideType.Up] = "↑", [KeyGuideType.Down] = "↓", [KeyGuideType.Left] = "←", [KeyGuideType.Right] = "→",
    };

    static readonly Dictionary<KeyGuideType, MouseType> buttons = new()
    {
        [KeyGuideType.MouseLeft] = MouseType.Left, [KeyGuideType.MouseScroll] = MouseType.Middle,
        [KeyGuideType.MouseRight] = MouseType.Right,
    };

    readonly List<KeyboardIconWidget> keyList = [];
    readonly List<MouseIconWidget> mouseList = [];

    public void RefreshKeyList(List<string> keyList) =>
        Refresh(keyList, this.keyList, View.keyboardGroup, static (icon, key) => icon.SetKey(key)).Forget();

    public void RefreshMouseList(List<MouseType> mouseList) =>
        Refresh(mouseList, this.mouseList, View.mouseGroup, static (icon, mouse) => icon.SetMouse(mouse)).Forget();

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(keyList);
        MuiUtil.ClearWidgets(mouseList);
    }

    protected override void Fill(KeyTipInfo info)
    {
        // Group true holds the mouse buttons, group false the keyboard keys. A lookup gives an
        // empty group for a missing key, so neither use below needs a check.
        var keys = info.keyList.ToLookup(key => buttons.ContainsKey(key.type));
        View.tip1LabelPro.value = info.tip1 ?? "";
        View.tip2LabelPro.value = info.tip2 ?? "";
        // Letter has no caption and falls back to its own text: Letter with "F" shows F, while
        // Space shows "Space" whatever its letter is.
        RefreshKeyList([.. keys[false].Select(key => captions.GetValueOrDefault(key.type, key.letter))]);
        RefreshMouseList([.. keys[true].Select(key => buttons[key.type])]);
        // Hide the empty parts, so that they take no room.
        View.tip1LabelPro.IsShown = info.tip1 is { Length: > 0 };
        View.keyboardGroup.IsShown = keys.Contains(false);
        View.mouseGroup.IsShown = keys.Contains(true);
        View.tip2LabelPro.IsShown = info.tip2 is { Length: > 0 };
    }

    /// <summary>
    /// Makes icons just for the places beyond those kept. With two icons and three wanted, the
    /// first two are set again and one is created.
    /// </summary>
    static async Task Refresh<TIcon, T>(List<T> wanted, List<TIcon> icons, Element row, Action<TIcon, T> set) where TIcon : UIWidget, new()
    {
        for (var i = 0; i < wanted.Count; i++)
        {
            if (i == icons.Count)
            {
                if (await UIManager.CreateWidget<TIcon>() is not { RootElement: { } root } made)
                    return;
                row.Add(root);
                icons.Add(made);
            }
            set(icons[i], wanted[i]);
        }
        // Surplus icons go from the end, so the remaining indices still match the wanted values.
        for (; icons.Count > wanted.Count; icons.RemoveAt(icons.Count - 1))
        {
            row.TryRemove(icons[^1].RootElement!);
            icons[^1].Clear();
        }
    }
}
