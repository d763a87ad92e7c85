/*
 * Fills one content area with two pages, one for weapons and one for other things, and shows one
 * at a time. OnOpen builds the pages, then the tabs, and selects the first tab. A press on a tab
 * goes through Select to Refresh, which reads the backpack's items for that tab and passes them to
 * the matching page. When items change, Refresh runs again for the same tab.
 */
using System.Globalization;
using Veyra.Config;

namespace Veyra.Play.Inventory;

/// <summary>The bag: everything that the player carries, sorted into tabs.</summary>
public sealed class InventoryPanel : UIPanel<InventoryView>
{
    /// <summary>Row of the table ContainerDisplay that lists the tabs.</summary>
    const int Container = 2010300;

    readonly List<InventoryNavWidget> tabs = [];
    InventoryConsumableWidget? page;
    InventoryWeaponWidget? weapons;
    /// <summary>
    /// Id of the open tab; -1 until the first Select, and until then Refresh stops after the title.
    /// </summary>
    int selected = -1;

    protected override async Task OnOpen()
    {
        TakeInput<InventoryUiMode>();
        UIManager.Open<CashPanel>().Forget();
        ShowTitle();
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(true);
        page = await UIManager.CreateWidget<InventoryConsumableWidget>();
        // HasView is tested again after each await, since the panel can lose its view while a
        // widget loads.
        if (page?.RootElement is { } root && HasView)
            View.contentGroup.Add(root);
        weapons = await UIManager.CreateWidget<InventoryWeaponWidget>();
        if (weapons?.RootElement is { } wall && HasView)
            View.contentGroup.Add(wall);
        foreach (var tab in ConfigLoader.ContainerDisplayMap[Container].categories)
            if (await UIManager.CreateWidget<InventoryNavWidget>() is { } widget && HasView)
            {
                widget.InitTab(tab, ConfigLoader.ItemDisplayCategoryMap[tab].name, Select);
                tabs.Add(widget);
                View.inventoryNavGroup.Add(widget.RootElement!);
            }
        // Refresh works on the pages, so listening starts only once they have been created.
        Listen(InventoryEvents.AnyItemUpdate, Refresh);
        ListenInput(InputEventId.CommonUIOnEsc, Leave);
        if (tabs.Count > 0)
            Select(tabs[0].Id);
    }

    protected override void OnClose()
    {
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

    /// <summary>Shows the title. In a loot run it includes the weight carried and the most that the player can carry.</summary>
    internal static void ShowTitle()
    {
        // The sum covers the whole backpack, not just the open tab. Weights of 12.34 and 30 read
        // "12.3 / 30.0 kg".
        var weight = StoreManager.Backpack.Data.Items.Values.Sum(ConfigPanel.WeightOf);
        MuiUtil.ShowBackButton(!TouchGoldManager.IsInRun ? "#背包" : string.Create(CultureInfo.InvariantCulture,
            $"{Phrase.Of("背包")}   {weight:0.0} / {ConfigPanel.MostWeight:0.0} kg"), Leave);
    }

    void Refresh()
    {
        // While the player looks at a weapon, the title is the weapon's.
        if (TouchGoldManager.IsInRun && !UIManager.TryGetPanel<SupplyWeaponStorePanel>(PanelEnum.SupplyWeaponStore, out _))
            ShowTitle();
        if (selected < 0)
            return;
        // A tab without an entry gives an empty list, so the page still gets called and can show
        // the category's text for an empty tab.
        var things = StoreManager.Backpack.Data.GetContainerTabToItemDict(Container).GetValueOrDefault(selected) ?? [];
        // If the client settings are missing, this compares with null and is false, so the tab
        // uses the ordinary page.
        var isWeapons = selected == ConfigLoader.ClientSetting?.weaponTabId;
        page?.RootElement!.IsShown = !isWeapons;
        weapons?.RootElement!.IsShown = isWeapons;
        if (isWeapons)
            weapons?.Init(things);
        else
            page?.Show(things, ConfigLoader.ItemDisplayCategoryMap[selected].emptyStr);
    }

    static void Leave() => UIManager.Close(PanelEnum.Inventory).Forget();
}
