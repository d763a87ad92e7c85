/*
 * Shows two texts with rows of key and mouse icons, and can count down a time. SetTipInfo sets the
 * texts and the time, while the two refresh methods bring the rows in line with their lists
 * through the shared Refresh. When the time is up OnUpdate sends HideCommonTip with the tip's id;
 * hiding is left to whoever listens.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// "Press [F] to open": two texts around keys. It may have an end, which it only announces.
public sealed class KeyTipWidget : UIWidget
{
    readonly List<KeyboardIconWidget> _keyList = [];
    readonly List<MouseIconWidget> _mouseList = [];
    string _tipId = "";
    bool _hasLife;
    float _lifeTime;

    public override WidgetEnum Name => WidgetEnum.KeyTipWidget;

    public override Type ViewType => typeof(KeyTipWidgetView);

    KeyTipWidgetView View => (KeyTipWidgetView)_baseView!;

    /// A time of 0 leaves a running one as it is.
    public void SetTipInfo(string tipId, string? tip1, string? tip2, float showTime)
    {
        _tipId = tipId;
        (View.tip1LabelPro.value, View.tip2LabelPro.value) = (tip1 ?? "", tip2 ?? "");
        // Without a first text the rows need no distance from it, so their left margins go.
        if (string.IsNullOrEmpty(tip1))
            View.mouseGroup.Style.MarginLeft = View.keyboardGroup.Style.MarginLeft = 0;
        if (showTime > 0)
            (_hasLife, _lifeTime) = (true, showTime);
    }

    public void RefreshKeyList(List<string> keyList) => Refresh(keyList, _keyList, View.keyboardGroup, static (icon, key) => icon.SetKey(key)).Forget();

    public void RefreshMouseList(List<MouseType> mouseList) => Refresh(mouseList, _mouseList, View.mouseGroup, static (icon, mouse) => icon.SetMouse(mouse)).Forget();

    protected override void OnUpdate(float deltaTime)
    {
        if (!_hasLife)
            return;
        // Tested before the step is taken off, so the end comes one update after the time is used
        // up: 1 second in steps of 0.5 is announced in the third update.
        if (_lifeTime <= 0)
        {
            // Set before the event, so that it is sent only once and a listener may give the tip a
            // new time.
            _hasLife = false;
            EventManager.SendEvent(EventId.HideCommonTip, _tipId);
        }
        _lifeTime -= deltaTime;
    }

    /// <summary>
    /// Reuses icons by position. From one icon to three wanted, the first is set anew and two are
    /// made; from three to two, two are set and the last is removed.
    /// </summary>
    static async Task Refresh<TIcon, T>(List<T> wanted, List<TIcon> icons, Element row, Action<TIcon, T> set) where TIcon : UIWidget, new()
    {
        for (var i = 0; i < wanted.Count; i++)
        {
            if (i == icons.Count)
            {
                // When an icon can't be made the rest is given up; those set so far stay.
                if (await UIManager.CreateWidget<TIcon>() is not { RootElement: { } root } made)
                    return;
                row.Add(root);
                icons.Add(made);
            }
            set(icons[i], wanted[i]);
        }
        // Runs from the end, so the icons that were just set keep their places. Each is taken from
        // the row and cleared before the loop step drops it from the list.
        for (; icons.Count > wanted.Count; icons.RemoveAt(icons.Count - 1))
        {
            row.TryRemove(icons[^1].RootElement!);
            icons[^1].Clear();
        }
    }
}
