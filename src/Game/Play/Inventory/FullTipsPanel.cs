/*
 * Works off a queue with a single widget. AddShowItem only enqueues; OnUpdate takes the next item
 * when isBusy is false, and ShowItemTips holds that flag until the item's time is up.
 */
namespace Veyra.Play.Inventory;

/// <summary>Shows received items one after the other, and closes after the last one.</summary>
public sealed class FullTipsPanel : UIPanel<FullTipsView>
{
    readonly Queue<(int Id, int Num)> allShowItem = [];
    FullCommonTipsWidget? fullCommonTipsWidget;
    bool isBusy;

    public void AddShowItem(int itemId, int num) => allShowItem.Enqueue((itemId, num));

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        fullCommonTipsWidget = await UIManager.CreateWidget<FullCommonTipsWidget>();
        if (fullCommonTipsWidget?.RootElement is not { } root)
            return;
        root.IsShown = false;
        View.fullCommonTipsGroup.Add(root);
    }

    protected override void OnClear() => fullCommonTipsWidget?.Clear();

    protected override void OnUpdate(float deltaTime)
    {
        if (!isBusy && allShowItem.TryDequeue(out var item))
            ShowItemTips(item.Id, item.Num).Forget();
    }

    async Task ShowItemTips(int itemId, int num)
    {
        const float seconds = 2;
        if (fullCommonTipsWidget is not { } widget)
            return;
        // Set before the first await, so that the next OnUpdate can't start a second item in the
        // same widget.
        isBusy = true;
        await widget.SetData(itemId, num);
        widget.RootElement!.IsShown = true;
        widget.PlayItemTipShowAnim();
        await Frame.Delay(seconds);
        // The panel may have been closed during the delay.
        if (!isOpen)
            return;
        widget.PlayItemTipsHideAnim();
        isBusy = false;
        // An item added in the meantime keeps the panel open, and the next OnUpdate shows it.
        if (allShowItem.Count == 0)
            UIManager.Close(PanelEnum.FullTips).Forget();
    }
}
