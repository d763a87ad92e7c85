using Content.Tables;
using Engine;
using Veyra.Base.Framework;
using Veyra.Config;
using Veyra.Play.Inventory;
using Veyra.Play;
using Veyra.Protocol;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace BuilderTests;

public class StoreTests
{
    const int Pistol = 20, Pills = 30, Money = StoreBackpackData.MoneyId;

    static readonly Dictionary<string, string> tables = new()
    {
        ["ItemBase"] =
            $"id,itemFlags\n{Pistol},{Flag.ENTITY_ITEM_EQUIP_WEAPON_PISTOL}\n{Pills},{Flag.ENTITY_ITEM_EQUIP_CONSUMABLE}\n{Money},\n",
        ["Weapon"] = $"id,itemId\n2,{Pistol}\n",
        ["QuickActionPanel"] = "id,initSlotIdx,slots\n1,0,7|8\n",
        ["QuickActionSlot"] = $"id,slotDataType,requiredFlags\n7,None,\n8,Item,{Flag.ENTITY_ITEM_EQUIP_WEAPON_PISTOL}\n",
    };

    [Fact]
    public void The_bag_follows_the_server_and_reports_changes()
    {
        ConfigLoader.RegLoader(static file =>
            tables.FirstOrDefault(table => file == $"cfg_{table.Key.ToLowerInvariant()}.bytes") is { Key: { } name, Value: { } csv }
            ? TableWriter.Write(name, csv, static (line, fault) => Assert.Fail($"({line}): {fault}")) : []);
        _ = new GameLoop(new ManualClock());
        StoreManager.CreateInstance().Forget();
        var heard = new List<string>();
        foreach (var name in new[] { InventoryEvents.AddItem, InventoryEvents.RemoveItem, InventoryEvents.UpdateItem })
            EventManager.Subscribe(name, (id, amount) => heard.Add($"{name} {id} {amount}"));
        EventManager.Subscribe(InventoryEvents.WheelWeaponChanged, () => heard.Add("weapon"));
        var bag = StoreManager.Backpack.Data;

        var full = new BackpackProto { MaxSize = 5, IsFull = true, ShowRequireFlag = { Flag.ENTITY_ITEM_EQUIP_CONSUMABLE },
            BackCellList = { Cell(0, Money, 50), Cell(1, Pills, 4), Weapon(2, 10) } };
        Send(full);
        Send(full);
        Assert.Empty(heard);
        Assert.Equal((50, 2, 0), (bag.CurrentMoney, bag.GetPackageLastCount(), bag.MoneyChanged));
        Assert.Equal([1], bag.PocketItemIndexList);
        Assert.Equal([2], bag.WheelToItems[1][1]);

        // Since the last message, three pills have moved to another cell, ten coins were earned, and the pistol has worn out.
        Send(new BackpackProto { MaxSize = 5, BackCellList = { Cell(1, Pills, 1), Cell(3, Pills, 3), Cell(0, Money, 60), Weapon(2, 0) } });
        Assert.Equal(["RemoveItem 30 3", "UpdateItem 20 2", "AddItem 10000 10"], heard);
        Assert.Equal((4, 10), (bag.GetItemAmount(Pills), bag.MoneyChanged));
        Assert.True(StoreBackpackData.IsBroken(bag.GetItemByIndex(2)));

        heard.Clear();
        var wheel = new CommonWheelProto
            { WheelCfgId = 1, NowActiveSlotIndex = 8, SlotList = { new CommonSlotProto { SlotCfgId = 8, BackpackCellIndex = 2 } } };
        StoreManager.UserData_Update(new UserDataProto { CommonWheel = new() { WheelList = { wheel } } });
        Assert.Equal((1, 0), (bag.WheelCurSlotId[1], bag.WheelSelectedIndex[1][1]));
        // The pistol is no longer in the bag, so its slot on the weapon wheel must be empty.
        StoreManager.UserData_Update(new UserDataProto { BackpackInfo = new()
            { BackCellList = { new BackpackCellProto { CellIndex = 2 } } }, CommonWheel = new() { WheelList = { wheel } } });
        Assert.Equal((0, -1), (bag.WheelCurSlotId[1], bag.WheelSelectedIndex[1][1]));
        Assert.Equal(["weapon", "RemoveItem 20 1", "weapon"], heard);
    }

    static void Send(BackpackProto backpack) => StoreManager.UserData_Update(new UserDataProto { BackpackInfo = backpack });

    static BackpackCellProto Cell(int cell, int item, int amount) =>
        new() { CellIndex = cell, ItemInfo = new() { Item = new() { PropId = item, Quantity = amount } } };

    static BackpackCellProto Weapon(int cell, int durability) => new()
    {
        CellIndex = cell,
        ItemInfo = new() { ItemType = 1, Weapon = new() { WeaponId = 2, WeaponType = 1,
            Attributes = { new() { Key = 193, CurrentValue = 10 }, new() { Key = 194, CurrentValue = durability } } } },
    };
}
