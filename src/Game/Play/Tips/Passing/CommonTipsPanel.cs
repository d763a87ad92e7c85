using Engine.Interface;

namespace Veyra.Play.Tips;

/// <summary>Shows the tips that features send with the event ShowCommonTip, one below the other.</summary>
public sealed class CommonTipsPanel : UIPanel<CommonTipsView>
{
    /// <summary>Vertical offset of the group in canvas pixels, by the position that the latest tip asks for.</summary>
    static readonly float[] offsets = [0, -300, 100];

    static readonly Dictionary<Type, Type> widgets = new()
    {
        [typeof(KeyTipInfo)] = typeof(KeyTipWidget),
        [typeof(TextTipInfo)] = typeof(TextTipWidget),
        [typeof(IconTipInfo)] = typeof(IconTextTipWidget),
        [typeof(CountdownTipInfo)] = typeof(CountdownTipWidget),
        [typeof(MessageTipInfo)] = typeof(MessageTipWidget),
        [typeof(SettlementTipInfo)] = typeof(HudToastMultiTipWidget),
    };

    readonly Dictionary<string, UIWidget> tipWidgets = [];
    readonly HashSet<string> removeSet = [];

    /// <summary>Ids of the tips that should be visible. A tip may be hidden before its widget has been created.</summary>
    readonly HashSet<string> wanted = [];

    readonly Dictionary<string, int> tipCount = [];
    int defaultIndex;

    Element Group => View.staticTipsGroup;

    public void HideCommonTip(string id)
    {
        wanted.Remove(id);
        removeSet.Add(id);
    }

    protected override Task OnOpen()
    {
        Listen(TipEvents.ShowCommonTip, OnShowTip);
        Listen(TipEvents.HideCommonTip, HideCommonTip);
        Listen(TipEvents.ShowTipWithCount, ShowTipWithCount);
        Listen(TipEvents.HideTipWithCount, HideTipWithCount);
        return Task.CompletedTask;
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(tipWidgets);

    protected override void OnUpdate(float deltaTime)
    {
        Group.Style.Opacity = Attention.IsElsewhere ? 0 : 1;
        foreach (var widget in tipWidgets.Values)
            if (!Attention.IsElsewhere || widget is CountdownTipWidget)
                widget.Update(deltaTime);
        foreach (var id in removeSet)
            Remove(id);
        removeSet.Clear();
    }

    void Remove(string id)
    {
        if (!tipWidgets.Remove(id, out var widget))
            return;
        Group.TryRemove(widget.RootElement!);
        widget.Clear();
    }

    void OnShowTip(CommonTipBase info) => ShowCommonTip(info).Forget();

    async Task ShowCommonTip(CommonTipBase info)
    {
        if (string.IsNullOrEmpty(info.TipId))
            info.TipId = $"{defaultIndex++}";
        // A tip that is hidden and shown again in the same frame stays.
        removeSet.Remove(info.TipId);
        wanted.Add(info.TipId);
        // Another kind of tip needs another widget.
        if (tipWidgets.TryGetValue(info.TipId, out var old) && old.GetType() != widgets.GetValueOrDefault(info.GetType()))
            Remove(info.TipId);
        if (!tipWidgets.ContainsKey(info.TipId) && widgets.TryGetValue(info.GetType(), out var kind))
        {
            var made = await UIManager.CreateWidget(kind);
            // In the meantime the panel may have closed, or the tip may have been hidden or shown again.
            if (made == null || !isOpen || !wanted.Contains(info.TipId) || !tipWidgets.TryAdd(info.TipId, made))
                made?.Clear();
            else
                Group.Add(made.RootElement!);
        }
        if (!isOpen)
            return;
        (tipWidgets.GetValueOrDefault(info.TipId) as ICommonTipWidget)?.Show(info);
        Group.Style.Translate = new Length2(0, offsets[(int)info.PosType]);
    }

    /// <summary>Shows a tip that several features share. It is hidden when the last of them hides it.</summary>
    void ShowTipWithCount(CommonTipBase info)
    {
        var id = info.TipId ?? throw new ArgumentException("A tip that is shared needs an id.");
        tipCount[id] = tipCount.GetValueOrDefault(id) + 1;
        if (tipCount[id] == 1)
            OnShowTip(info);
    }

    void HideTipWithCount(string id)
    {
        if (!tipCount.TryGetValue(id, out var count))
            return;
        if (count > 1)
            tipCount[id] = count - 1;
        else if (tipCount.Remove(id))
            HideCommonTip(id);
    }
}
