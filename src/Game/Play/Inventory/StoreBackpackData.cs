/*
 * Three collections describe the same bag and must stay in step: items by cell, the cells of each
 * id, and the total amount of each id. AddItem and RemoveItem change all three and the weapon
 * wheel, while AddMount moves only a total, for a stack that changes within its cell. TakeMoney
 * reads the cash total, so it has to follow a message's item changes. The pocket and treasure
 * lists aren't touched by these steps and hold old cells until they are refreshed.
 */
using Veyra.Config;
using Veyra.Protocol;
using Item = Veyra.Play.Inventory.Item;

namespace Veyra.Play.Inventory;

/// <summary>The items that the player carries, by cell, and the lists and wheels made from them.</summary>
public sealed partial class StoreBackpackData : StoreData
{
    public const int MoneyId = ItemNumbers.Cash;

    readonly Dictionary<int, Item> items = [];
    readonly Dictionary<int, SortedSet<int>> cfgIdToIndexList = [];
    readonly Dictionary<int, int> cfgIdToAmounts = [];

    public int MaxSlotCount { get; set; } = 1000;

    /// <summary>Weight of all items, in kilograms.</summary>
    public double CurrentSize { get; set; }

    /// <summary>Weight of the items that the pocket shows, in kilograms.</summary>
    public double ShowCurrentSize { get; set; }

    public int CurrentMoney { get; private set; }

    public int LastMoney { get; private set; }

    /// <summary>Amount by which the server's last message changed the player's money.</summary>
    public int MoneyChanged => CurrentMoney - LastMoney;

    public int GetMoney => cfgIdToAmounts.GetValueOrDefault(MoneyId);

    /// <summary>Items by cell.</summary>
    public IReadOnlyDictionary<int, Item> Items => items;

    /// <summary>Cells of each kind of item, by the item's id.</summary>
    public IReadOnlyDictionary<int, SortedSet<int>> IndexList => cfgIdToIndexList;

    /// <summary>
    /// A live view, so a comparison of before and after needs a copy taken first.
    /// </summary>
    public IReadOnlyDictionary<int, int> ItemAmounts => cfgIdToAmounts;

    /// <summary>
    /// The maximum must be above zero: durability 0 of 100 is broken, 0 of 0 is not.
    /// </summary>
    public static bool IsBroken(Item? item) => item is ItemWeapon { Durability: < 1, MaxDurability: > 0 };

    /// <summary>Adds an item in a free cell. Ignores items that the tables lack.</summary>
    public void AddItem(ItemProto message, int cell)
    {
        var item = Item.Create(message, cell);
        if (item.ItemBase == null)
        {
            // No collection holds the item yet, so it is disposed here. Once stored, it is
            // disposed by RemoveItem or ClearAll.
            item.Dispose();
            return;
        }
        items[cell] = item;
        if (!cfgIdToIndexList.TryGetValue(item.CfgId, out var cells))
            cfgIdToIndexList[item.CfgId] = cells = [];
        cells.Add(cell);
        AddMount(item.CfgId, item.Amount);
        // A broken weapon stays off the wheel until the WeaponRepaired event brings it to
        // OnWeaponRepaired.
        if (!IsBroken(item))
            AddToWheel(item, isRepaired: false);
    }

    public void RemoveItem(int cell)
    {
        MLog.Info?.Log(LogModule.StoreBackpack + "Remove item from index: " + cell);
        if (!items.Remove(cell, out var item))
        {
            MLog.Error?.Log(LogModule.StoreBackpack + "Item not found in index: " + cell);
            return;
        }
        // Id and amount are read before the item is disposed, because the totals and the event
        // need them.
        var id = item.CfgId;
        var amount = item.Amount;
        cfgIdToIndexList[id].Remove(cell);
        AddMount(id, -amount);
        if (cfgIdToAmounts[id] < 1)
            cfgIdToAmounts.Remove(id);
        RemoveFromWheel(cell);
        item.Dispose();
        // Sent last, so that listeners find the cell, the total and the wheel already updated.
        EventManager.SendEvent(InventoryEvents.RemoveItem, id, amount);
    }

    public void AddMount(int cfgId, int delta) => cfgIdToAmounts[cfgId] = cfgIdToAmounts.GetValueOrDefault(cfgId) + delta;

    public Item? GetItemByIndex(int cell) => items.GetValueOrDefault(cell);

    public Item? GetItemByCfgId(int cfgId) => items.Values.FirstOrDefault(item => item.CfgId == cfgId);

    /// <summary>
    /// Adds up the stacks themselves, not the kept totals: stacks of 30 and 12 give 42.
    /// </summary>
    public int GetItemAmount(int cfgId) => items.Values.Where(item => item.CfgId == cfgId).Sum(static item => item.Amount);

    /// <summary>
    /// An amount of zero or less gives false, even for an item that the bag holds.
    /// </summary>
    public bool HasItem(int cfgId, int amount) => amount >= 1 && GetItemAmount(cfgId) >= amount;

    public bool IsPackageFull() => items.Count >= MaxSlotCount;

    public int GetPackageLastCount() => Math.Max(0, MaxSlotCount - items.Count);

    public string GetCurrentSizeStr() => $"{CurrentSize:F2}KG";

    public string GetShowCurrentSizeStr() => $"{ShowCurrentSize:F2}";

    /// <summary>
    /// Call once per message: going from 500 to 350 makes MoneyChanged -150, and a second call
    /// would make it 0.
    /// </summary>
    public void TakeMoney()
    {
        LastMoney = CurrentMoney;
        CurrentMoney = GetMoney;
    }

    /// <summary>Removes all items, from the wheels too.</summary>
    public void ClearAll()
    {
        foreach (var item in items.Values)
            item.Dispose();
        items.Clear();
        cfgIdToIndexList.Clear();
        cfgIdToAmounts.Clear();
        ResetWheels();
    }

    public override void Clear()
    {
        ClearAll();
        PocketItemIndexList.Clear();
        LootItemIndexList.Clear();
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        EventManager.Unsubscribe(InventoryEvents.WeaponRepaired, OnWeaponRepaired);
    }

    /// <summary>
    /// ItemBase can't be null for stored items, since AddItem turns away those without it.
    /// </summary>
    static bool HasAny(Item item, IEnumerable<int> flags) => flags.Any(item.ItemBase!.itemFlags.Contains);
}
