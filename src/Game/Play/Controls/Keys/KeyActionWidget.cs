/*
 * Fills one entry of a key guide with the action's text and a picture for its keys. SetKeyInfo
 * starts Show without waiting, so the text appears at once and the keys follow as their widgets
 * load. Add takes in each loaded widget, and OnClear clears those that were added.
 */
using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>Shows an action and its keys. The one that leads back can also be clicked.</summary>
public sealed class KeyActionWidget : UIWidget<KeyActionWidgetView>
{
    /// <summary>
    /// Letter is missing because it needs one widget for each letter. A type found in neither place
    /// shows only its text.
    /// </summary>
    static readonly Dictionary<KeyGuideType, Type> glyphs = new()
    {
        [KeyGuideType.Space] = typeof(KeySpaceWidget), [KeyGuideType.Enter] = typeof(KeyEnterWidget),
        [KeyGuideType.Up] = typeof(KeyUpWidget),
        [KeyGuideType.Down] = typeof(KeyDownWidget), [KeyGuideType.Left] = typeof(KeyLeftWidget),
        [KeyGuideType.Right] = typeof(KeyRightWidget),
        [KeyGuideType.MouseLeft] = typeof(MouseLeftWidget), [KeyGuideType.MouseScroll] = typeof(MouseScrollWidget),
        [KeyGuideType.MouseRight] = typeof(MouseRightWidget),
    };

    readonly List<UIWidget> keys = [];

    public void SetKeyInfo(KeyGuide info) => Show(info).Forget();

    protected override void OnClear() => MuiUtil.ClearWidgets(keys);

    async Task Show(KeyGuide info)
    {
        View.actionLabel.text = info.desc;
        if (info.letters.Contains(KeyCaps.Back))
        {
            RootElement!.AddClass("way-back");
            RootElement.On<ClickEvent>(static _ =>
            {
                AudioManager.PlayClickButtonSound();
                EscapeKey.GoBack();
            });
        }
        if (info.type == KeyGuideType.Letter)
            foreach (var letter in info.letters)
            {
                // Awaited one by one, so the keys appear in the order of the letters.
                var key = await UIManager.CreateWidget<KeyLetterWidget>();
                key?.SetKeyInfo(KeyCaps.Of(letter));
                Add(key);
            }
        else if (glyphs.TryGetValue(info.type, out var glyph))
            Add(await UIManager.CreateWidget(glyph));
    }

    void Add(UIWidget? key)
    {
        if (key?.RootElement is not { } root)
            return;
        // The guide may be closed before its keys have loaded.
        if (!HasView)
        {
            // This key never enters the list that OnClear goes through, so it has to be cleared
            // here.
            key.Clear();
            return;
        }
        View.keyGroup.Add(root);
        keys.Add(key);
    }
}
