using Veyra.Config;

namespace Veyra.Play.Inventory;

/// All that the player carries, under tabs.
[StandIn("a tab for weapons")]
public sealed class InventoryPanel : UIPanel<InventoryView>
{
    /// Its tabs stand in the table ContainerDisplay.
    const int Container = 2010300;

    readonly List<InventoryNavWidget> tabs = [];
    InventoryConsumableWidget? page;
    int selected = -1;

    protected override async Task OnOpen()
    {
        InputManager.EnterMode<InventoryUiMode>();
        CursorManager.ShowCursor();
        UIManager.Open<CashPanel>().Forget();
        MuiUtil.ShowBackButton("#背包", Leave);
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(true);
        page = await UIManager.CreateWidget<InventoryConsumableWidget>();
        if (page?.RootElement is { } root && HasView)
            View.contentGroup.Add(root);
        foreach (var tab in ConfigLoader.ContainerDisplayMap[Container].categories)
            if (await UIManager.CreateWidget<InventoryNavWidget>() is { } widget && HasView)
            {
                widget.InitTab(tab, ConfigLoader.ItemDisplayCategoryMap[tab].name, Select);
                tabs.Add(widget);
                View.inventoryNavGroup.Add(widget.RootElement!);
            }
        Listen(InventoryEvents.AnyItemUpdate, Refresh);
        ListenInput(InputEventId.CommonUIOnEsc, Leave);
        if (tabs.Count > 0)
            Select(tabs[0].Id);
    }

    protected override void OnClose()
    {
        InputManager.ExitMode<InventoryUiMode>();
        CursorManager.HideCursor();
        MuiUtil.HideBackButton();
        UIManager.Close(PanelEnum.Cash).Forget();
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(false);
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(tabs);
        page?.Clear();
    }

    void Select(int tab)
    {
        selected = tab;
        foreach (var widget in tabs)
            widget.ToggleSelectedStyle(widget.Id == tab);
        Refresh();
    }

    void Refresh()
    {
        if (selected >= 0)
            page?.Show(StoreManager.Backpack.Data.GetContainerTabToItemDict(Container).GetValueOrDefault(selected) ?? [],
                ConfigLoader.ItemDisplayCategoryMap[selected].emptyStr);
    }

    static void Leave() => UIManager.Close(PanelEnum.Inventory).Forget();
}
