/*
 * Turns tip events into widgets, one for each tip id, and keeps them until they are hidden. A tip
 * whose id is already there refills its widget instead of adding another. Hiding only notes the
 * id, and the next OnUpdate takes the widget away. Tips shown with a count pass through the same
 * two paths, but only at their first showing and their last hiding.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// The tips that any feature shows with the event "ShowCommonTip", one below the other.
public sealed class CommonTipsPanel : UIPanel
{
    /// By how much the whole group moves for the latest tip, in units of the canvas.
    static readonly float[] offsets = [0, -300, 100];

    /// <summary>
    /// Looked up by the exact type of the info, so a new kind of tip needs its own entry here;
    /// without one no widget is made.
    /// </summary>
    static readonly Dictionary<Type, Type> widgets = new()
    {
        [typeof(KeyTipInfo)] = typeof(KeyTipWidget),
        [typeof(TextTipInfo)] = typeof(TextTipWidget),
        [typeof(IconTipInfo)] = typeof(IconTextTipWidget),
        [typeof(CountdownTipInfo)] = typeof(CountdownTipWidget),
        [typeof(MessageTipInfo)] = typeof(MessageTipWidget),
    };

    readonly Dictionary<string, UIWidget> _tipWidgets = [];
    readonly HashSet<string> _removeSet = [];
    readonly Dictionary<string, int> _tipCount = [];
    int _defaultIndex;

    public override PanelEnum Name => PanelEnum.CommonTips;

    public override Type ViewType => typeof(CommonTipsView);

    Element Group => ((CommonTipsView)_baseView!).staticTipsGroup;

    /// <summary>
    /// An id that is noted twice or has no widget does no harm: the set holds it once, and the
    /// removal passes over it.
    /// </summary>
    public void HideCommonTip(string id) => _removeSet.Add(id);

    protected override Task OnOpen()
    {
        EventManager.Subscribe<CommonTipBase>(EventId.ShowCommonTip, OnShowTip);
        EventManager.Subscribe<string>(EventId.HideCommonTip, HideCommonTip);
        EventManager.Subscribe<CommonTipBase>(EventId.ShowTipWithCount, ShowTipWithCount);
        EventManager.Subscribe<string>(EventId.HideTipWithCount, HideTipWithCount);
        return Task.CompletedTask;
    }

    protected override void OnClose()
    {
        EventManager.Unsubscribe<CommonTipBase>(EventId.ShowCommonTip, OnShowTip);
        EventManager.Unsubscribe<string>(EventId.HideCommonTip, HideCommonTip);
        EventManager.Unsubscribe<CommonTipBase>(EventId.ShowTipWithCount, ShowTipWithCount);
        EventManager.Unsubscribe<string>(EventId.HideTipWithCount, HideTipWithCount);
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(_tipWidgets);

    protected override void OnUpdate(float deltaTime)
    {
        // Widgets report their own end from within Update by sending HideCommonTip, so the removal
        // waits until this walk is over.
        foreach (var widget in _tipWidgets.Values)
            widget.Update(deltaTime);
        foreach (var id in _removeSet)
            if (_tipWidgets.Remove(id, out var widget))
            {
                Group.TryRemove(widget.RootElement!);
                widget.Clear();
            }
        _removeSet.Clear();
    }

    void OnShowTip(CommonTipBase info) => ShowCommonTip(info).Forget();

    async Task ShowCommonTip(CommonTipBase info)
    {
        // Gives a tip without an id the next number, "0", "1" and so on. It is written into the
        // info itself, so showing the same object again finds the same widget.
        if (string.IsNullOrEmpty(info.TipId))
            info.TipId = $"{_defaultIndex++}";
        if (!_tipWidgets.ContainsKey(info.TipId) && widgets.TryGetValue(info.GetType(), out var kind))
        {
            // A second call with the same id can overtake this one here. The later to finish
            // clears its own widget and fills the one already in place.
            var made = await UIManager.CreateWidget(kind);
            // Meanwhile the panel may have gone, or the same tip have come once more.
            if (made == null || !isOpen || !_tipWidgets.TryAdd(info.TipId, made))
                made?.Clear();
            else
                Group.Add(made.RootElement!);
        }
        if (!isOpen)
            return;
        (_tipWidgets.GetValueOrDefault(info.TipId) as ICommonTipWidget)?.Show(info);
        // Moves all tips, not just this one: a Top tip shifts the group by -300, and a Middle tip
        // after it brings it back to 0.
        Group.Style.Translate = new Length2(0, offsets[(int)info.PosType]);
    }

    /// Shown by several, it goes with the last of them.
    void ShowTipWithCount(CommonTipBase info)
    {
        var id = info.TipId ?? throw new ArgumentException("A tip that is counted needs an id.");
        _tipCount[id] = _tipCount.GetValueOrDefault(id) + 1;
        // Later showings only raise the count; their text is not taken over. After three showings
        // the first two hidings lower it to 1, and the third hides the tip.
        if (_tipCount[id] == 1)
            OnShowTip(info);
    }

    void HideTipWithCount(string id)
    {
        // A hiding without a showing is ignored, so the count never falls below 1 while it is
        // kept.
        if (!_tipCount.TryGetValue(id, out var count))
            return;
        if (count > 1)
            _tipCount[id] = count - 1;
        else if (_tipCount.Remove(id))
            HideCommonTip(id);
    }
}
