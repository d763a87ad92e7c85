/*
 * Sends made-up server messages to a player and compares the text of the weapon button with the
 * expected one. Take enters the test ground, adds rows for three items and a weapon to the config
 * tables and waits for the HUD. Carry then replaces the bag and the wheel, Tell changes the
 * player's own data, and Shown lets time pass and reads the button. The messages build on one
 * another: the bag of the last Carry still counts when driving, the zone and the hand are tried.
 */
using Engine.Interface;
using Engine.Physics;
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Protocol;
using Xunit;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace PicturesTests;

/// <summary>
/// The player holds a drink, then a pistol. The weapon button shows what the server says about the bag and the weapon wheel.
/// </summary>
public class Armed : CoursePicture
{
    const int Pistol = 20, Rounds = 21, Pills = 30;

    /// <summary>Slots of the weapon wheel.</summary>
    const int Pistols = 1, Hands = 5, Medicine = 8;

    protected override Picture Take()
    {
        Camera.Object.Destroy();
        TestGround.Enter(content, new System.Numerics.Vector3(0, 0.02f, -8));
        foreach (var (id, flag, icon) in new[] { (Pistol, Flag.ENTITY_ITEM_EQUIP_WEAPON_PISTOL, "pistol"), (Rounds, 0, "bullet"),
            (Pills, Flag.ENTITY_ITEM_EQUIP_CONSUMABLE, "plus") })
        {
            ConfigLoader.ItemBaseMap[id] = new ItemBase { id = id, itemFlags = [flag] };
            ConfigLoader.ItemMap[id] = new Veyra.Config.Item { id = id, icon = $"UI/Signs/{icon}.sign", showItemType = [] };
        }
        ConfigLoader.WeaponMap[2] = new Veyra.Config.Weapon { id = 2, itemId = Pistol };
        var opening = PlayHud.Open();
        // At least 300 steps of 1/60 s, which is five seconds, and more while the HUD is still
        // opening.
        for (var frames = 0; frames < 300 || !opening.IsCompleted; frames++)
            Run(1 / 60d);

        Assert.Equal("", Shown());
        Carry(Hands, loaded: 12, spare: 48);
        Assert.Equal("", Shown());
        Carry(Medicine, loaded: 12, spare: 48);
        Assert.Equal("× 3", Shown());
        Carry(Pistols, loaded: 0, spare: 0);
        Assert.Equal("0 0 red", Shown());
        Carry(Pistols, loaded: 12, spare: 48);
        Assert.Equal("12 48", Shown());
        Tell(new PlayerDataUpdate { PersonStatus = new PersonStatusInfo { IsDriving = true } });
        Assert.Equal("", Shown());
        // A new status has IsDriving false, so the player is on foot again and the zone is left to
        // empty the button.
        Tell(new PlayerDataUpdate { PersonStatus = new PersonStatusInfo() });
        var zone = new Engine.SceneObject("bank");
        zone.Transform.Position = TestGround.Player.Transform.Position;
        zone.Add<GunFreeZone>();
        zone.Add<BoxCollider>().IsTrigger = true;
        Assert.Equal("", Shown());
        zone.Destroy();
        // The wheel still points at the pistol, but the hand now holds item 101.
        Tell(new PlayerDataUpdate { EquipProto = new EquipmentCompProto
            { HandholdList = { new HandholdCellProto { ItemInfo = new NormalItemProto { PropId = 101 } } } } });
        Run(2);
        // The button shows only what the player really holds.
        Assert.Equal("", Shown());
        return Graphics.Read();
    }

    static void Tell(PlayerDataUpdate update) => TestGround.Player.Data!.UpdateData(update);

    /// <summary>
    /// Slot 1 leaves BackpackCellIndex at 0, the gun's cell, and slot 8 points at cell 2, the three
    /// pills. Slot 5 isn't in the list, so with Hands active the button stays empty.
    /// </summary>
    static void Carry(int slot, int loaded, int spare) => StoreManager.UserData_Update(new UserDataProto
    {
        BackpackInfo = new BackpackProto
        { MaxSize = 9, IsFull = true, BackCellList = { Pack(0, Gun(loaded)), Pack(1, Some(Rounds, spare)), Pack(2, Some(Pills, 3)) } },
        CommonWheel = new CommonWheelCompProto
        {
            WheelList = { new CommonWheelProto { WheelCfgId = 1, NowActiveSlotIndex = slot, SlotList =
                { new CommonSlotProto { SlotCfgId = Pistols }, new CommonSlotProto { SlotCfgId = Medicine, BackpackCellIndex = 2 } } } },
        },
    });

    static BackpackCellProto Pack(int cell, ItemProto item) => new() { CellIndex = cell, ItemInfo = item };

    static ItemProto Some(int item, int amount) => new() { Item = new() { PropId = item, Quantity = amount } };

    /// <summary>
    /// The weapon id leads through WeaponMap to item 20. Attribute 192 holds the item id of the
    /// rounds, 21, as in cell 1 of the bag, whose amount is the second number on the button.
    /// </summary>
    static ItemProto Gun(int loaded) => new()
    {
        ItemType = 1, Weapon = new() { WeaponId = 2, WeaponType = 1,
            Attributes = { new() { Key = 191, CurrentValue = loaded }, new() { Key = 192, CurrentValue = Rounds } } },
    };

    /// <summary>Returns the numbers that the button shows about a second after a change.</summary>
    static string Shown()
    {
        Run(1.1);
        var view = UIManager.TryGetPanel<ControlPanel>(PanelEnum.Control, out var panel) ? panel!.View!
            : throw new InvalidOperationException("There is no control panel.");
        if (view.handheldWheelButton.Style.Display == Display.None)
            return "";
        if (view.weaponStatsGroup.Style.Display == Display.None)
            return view.itemCountLabelPro.value;
        // This label shows the spare rounds and counts as red if its colour has less than half
        // green. Without a colour of its own the comparison is with null, which gives false.
        var isRed = view.currentBulletsLabelPro.Style.Color?.G < 0.5f;
        return $"{view.weaponBulletsLabelPro.value} {view.currentBulletsLabelPro.value}{(isRed ? " red" : "")}";
    }

    static void Run(double seconds) => TestGround.Hold("", seconds, Roots.Update);
}
