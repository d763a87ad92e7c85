/*
 * Hosts a single SupplyStoreSellWidget as its whole content. OnShow creates the widget and
 * refreshes it at item updates, while this panel's button calls ToggleAll and takes its text from
 * the RefreshSelectAllButton event.
 */
namespace Veyra.Play.Shops;

/// <summary>A shop counter that sells nothing, but buys items that the player has found.</summary>
public sealed class StoreSellPanel : ServedPanel<StoreSellView>
{
    SupplyStoreSellWidget? page;

    protected override Task OnOpen()
    {
        View.sellAllButton.onClick = () => page?.ToggleAll();
        return Task.CompletedTask;
    }

    protected override async Task OnShow()
    {
        if (!Begin("#卖掉"))
            return;
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(true);
        if (await UIManager.CreateWidget<SupplyStoreSellWidget>() is not { } made)
            return;
        // The view can disappear during the wait. OnClear reaches only the widget stored in page,
        // so this one is cleared here.
        if (!HasView)
        {
            made.Clear();
            return;
        }
        page = made;
        View.contentGroup.Add(made.RootElement!);
        Listen(InventoryEvents.AnyItemUpdate, made.Refresh);
        Listen(ShopEvents.RefreshSelectAllButton, isAll => View.sellAllLabelPro.value = isAll ? "#清空待售" : "#全选");
        // Comes after the listeners, because this refresh sends the event that sets the button's
        // text.
        made.Refresh();
    }

    protected override void OnClose()
    {
        base.OnClose();
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(false);
    }

    protected override void OnClear() => page?.Clear();
}
