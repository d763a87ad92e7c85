using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Inventory;

/// All that the player carries, under tabs.
public sealed class InventoryPanel : UIPanel<InventoryView>
{
    /// Its tabs stand in the table ContainerDisplay.
    const int Container = 2010300;

    readonly List<InventoryNavWidget> tabs = [];
    InventoryConsumableWidget? page;
    InventoryWeaponWidget? weapons;
    int selected = -1;

    protected override async Task OnOpen()
    {
        InputManager.EnterMode<InventoryUiMode>();
        CursorManager.ShowCursor();
        UIManager.Open<CashPanel>().Forget();
        MuiUtil.ShowBackButton("#背包", Leave);
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(true);
        page = await UIManager.CreateWidget<InventoryConsumableWidget>();
        weapons = await UIManager.CreateWidget<InventoryWeaponWidget>();
        foreach (var widget in new UIWidget?[] { page, weapons })
            if (widget?.RootElement is { } root && HasView)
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
        weapons?.Clear();
    }

    void Select(int tab)
    {
        selected = tab;
        foreach (var widget in tabs)
            widget.ToggleSelectedStyle(widget.Id == tab);
        Refresh();
    }

    /// Weapons have a page of their own, as long as there are any.
    void Refresh()
    {
        if (selected < 0 || page?.RootElement is not { } things || weapons?.RootElement is not { } belt)
            return;
        var items = StoreManager.Backpack.Data.GetContainerTabToItemDict(Container).GetValueOrDefault(selected) ?? [];
        var isBelt = selected == ConfigLoader.ClientSetting?.weaponTabId && items.Count > 0;
        things.Style.Display = isBelt ? Display.None : Display.Flex;
        belt.Style.Display = isBelt ? Display.Flex : Display.None;
        if (isBelt)
            weapons.Init(items);
        else
            page.Show(items, ConfigLoader.ItemDisplayCategoryMap[selected].emptyStr);
    }

    static void Leave() => UIManager.Close(PanelEnum.Inventory).Forget();
}
