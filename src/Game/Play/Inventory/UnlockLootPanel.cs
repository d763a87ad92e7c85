using Veyra.Config;

namespace Veyra.Play.Inventory;

/// <summary>The screen on which the player has found items appraised.</summary>
public sealed class UnlockLootPanel : UIPanel<UnlockLootView>
{
    const int Container = 2010300, Tab = 5;

    UnlockLootItemWidget? page;

    protected override async Task OnOpen()
    {
        TakeInput<InventoryUiMode>();
        UIManager.Open<CashPanel>().Forget();
        MuiUtil.ShowBackButton("#开锁", Leave);
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(true);
        ListenInput(InputEventId.CommonUIOnEsc, Leave);
        Listen(InventoryEvents.AnyItemUpdate, Refresh);
        StayAtPlace();
        page = await UIManager.CreateWidget<UnlockLootItemWidget>();
        if (page?.RootElement is not { } root || !HasView)
            return;
        View.contentGroup.Add(root);
        Refresh();
    }

    protected override void OnUpdate(float deltaTime) => page?.Update(deltaTime);

    protected override void OnClose()
    {
        MuiUtil.HideBackButton();
        UIManager.Close(PanelEnum.Cash).Forget();
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(false);
    }

    protected override void OnClear() => page?.Clear();

    /// <summary>Shows the finds in the order of their cells, so that an appraised one stays where it is when its price changes.</summary>
    void Refresh() => page?.Show(StoreManager.Backpack.Data
        .GetContainerTabToItemDict(Container, static items => items.OrderBy(static item => item.Index)).GetValueOrDefault(Tab) ?? [],
        ConfigLoader.ItemDisplayCategoryMap[Tab].emptyStr);

    static void Leave() => UIManager.Close(PanelEnum.UnlockLoot).Forget();
}
