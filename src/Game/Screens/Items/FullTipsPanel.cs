/*
 * Queues items and shows them one at a time in a single reused widget. AddShowItem only enqueues;
 * OnUpdate takes the next item when _isShow is false, and ShowItemTips shows it for two seconds.
 * The panel closes itself once an item has had its time and the queue is empty.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Shows things that the player has got one after the other, and goes when there are no more.
public sealed class FullTipsPanel : UIPanel
{
    readonly Queue<(int Id, int Num)> _allShowItem = [];
    FullCommonTipsWidget? _fullCommonTipsWidget;
    bool _isShow;

    public override PanelEnum Name => PanelEnum.FullTips;

    public override Type ViewType => typeof(FullTipsView);

    public void AddShowItem(int itemId, int num) => _allShowItem.Enqueue((itemId, num));

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        _fullCommonTipsWidget = await UIManager.CreateWidget<FullCommonTipsWidget>();
        if (_fullCommonTipsWidget?.RootElement is not { } root)
            return;
        // Stays hidden until ShowItemTips has filled it for the first item.
        root.Style.Display = Display.None;
        ((FullTipsView)_baseView!).fullCommonTipsGroup.Add(root);
    }

    protected override void OnClear() => _fullCommonTipsWidget?.Clear();

    protected override void OnUpdate(float deltaTime)
    {
        if (!_isShow && _allShowItem.TryDequeue(out var item))
            ShowItemTips(item.Id, item.Num).Forget();
    }

    async Task ShowItemTips(int itemId, int num)
    {
        const float seconds = 2;
        if (_fullCommonTipsWidget is not { } widget)
            return;
        // Set before the first await, so that the next OnUpdate doesn't start a second item in the
        // same widget.
        _isShow = true;
        await widget.SetData(itemId, num);
        widget.RootElement!.Style.Display = Display.Flex;
        widget.PlayItemTipShowAnim();
        await Frame.Delay(seconds);
        // The panel may have been closed during the delay; then there is nothing to animate or
        // close.
        if (!isOpen)
            return;
        widget.PlayItemTipsHideAnim();
        _isShow = false;
        // With two items queued, the first leaves one behind and the panel stays open for the next
        // OnUpdate; the second leaves none and closes it.
        if (_allShowItem.Count == 0)
            UIManager.Close(PanelEnum.FullTips).Forget();
    }
}
