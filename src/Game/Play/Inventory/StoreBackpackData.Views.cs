using Veyra.Config;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;
using Item = Veyra.Play.Inventory.Item;

namespace Veyra.Play.Inventory;

/// <summary>The lists of the bag's items that screens show.</summary>
public sealed partial class StoreBackpackData
{
    const int FirstMedicine = Flag.ENTITY_ITEM_EQUIP_CONSUMABLE_ADDHEALTHITEM003,
        LastMedicine = Flag.ENTITY_ITEM_EQUIP_CONSUMABLE_ARMORITEM006;

    /// <summary>The pocket shows an item that has one of these flags and none of <see cref="ShowExcludeFlag"/>.</summary>
    public HashSet<int> ShowRequiredFlag { get; } = [];

    public HashSet<int> ShowExcludeFlag { get; } = [];

    public List<int> PocketItemIndexList { get; } = [];

    /// <summary>Cells of the treasures, the best first.</summary>
    public List<int> LootItemIndexList { get; } = [];

    public void RefreshPocketItemIndexList()
    {
        PocketItemIndexList.Clear();
        foreach (var (cell, item) in items)
            if (HasAny(item, ShowRequiredFlag) && !HasAny(item, ShowExcludeFlag))
                PocketItemIndexList.Add(cell);
    }

    public void SortWeightBagItemIndexList() =>
        Sort(PocketItemIndexList, static item => (-GetItemPriority(item), -(int)(item.Cfg?.itemQuality ?? 0), item.CfgId));

    public void RefreshLootItemIndexList()
    {
        LootItemIndexList.Clear();
        LootItemIndexList.AddRange(items.Where(static entry => entry.Value.ItemBase!.itemFlags.Contains(Flag.ENTITY_ITEM_TREASURE))
            .Select(static entry => entry.Key));
        Sort(LootItemIndexList, static item => (-item.GetItemQuality(), item.CfgId, 0));
    }

    /// <summary>Returns 2 for consumables, 1 for treasures and 0 for others.</summary>
    public static int GetItemPriority(Item? item)
    {
        if (item?.ItemBase?.itemFlags is not { } flags)
            return 0;
        if (flags.Exists(static flag => flag is Flag.ENTITY_ITEM_EQUIP_CONSUMABLE or >= FirstMedicine and <= LastMedicine))
            return 2;
        return flags.Contains(Flag.ITEM_TREASURE) || flags.Contains(Flag.ITEM_TREASURE_TREASURE) ? 1 : 0;
    }

    /// <summary>
    /// Returns the items under each tab of a container. An item can be under several tabs. Sorted by quality and price, the highest first,
    /// unless <paramref name="sort"/> says otherwise.
    /// </summary>
    public Dictionary<int, List<Item>> GetContainerTabToItemDict(int containerId, Func<IEnumerable<Item>, IEnumerable<Item>>? sort = null)
    {
        sort ??= static items => items.OrderByDescending(static item => item.GetItemQuality())
            .ThenByDescending(static item => item.GetItemPrice());
        var tabs = new Dictionary<int, List<Item>>();
        foreach (var tab in ConfigLoader.ContainerDisplayMap[containerId].categories)
        {
            var category = ConfigLoader.ItemDisplayCategoryMap[tab];
            if (ConfigLoader.ItemDisplayFilterMap.TryGetValue(category.filterId, out var filter))
                tabs[tab] = [.. sort(items.Values.Where(item => (filter.requiredFlags.Count == 0 || HasAny(item, filter.requiredFlags))
                    && !HasAny(item, filter.excludeFlags)))];
            else
                MLog.Error?.Log(LogModule.StoreBackpack + "ItemDisplayFilter not found for itemDisplayCategory: " + category.name);
        }
        return tabs;
    }

    void Sort(List<int> cells, Func<Item, (int, int, int)> order) => cells.Sort((a, b) => order(items[a]).CompareTo(order(items[b])));
}
