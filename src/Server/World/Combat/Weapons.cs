using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.Accounts;
using static Veyra.Rules.Combat.WeaponAttributes;
using Property = Veyra.Config.ConfigEnum.WeaponPropertyType;

namespace Veyra.Server.World;

/// <summary>
/// Manages the weapons of players. They are stored in the bag and appear on the belt; the weapon wheel chooses the one in the hand. This
/// class counts their rounds.
/// </summary>
sealed partial class Weapons : Feature
{
    /// <summary>Row of the table Weapon that new players get once, if no shop sells it.</summary>
    const int Welcome = 10001;

    /// <summary>Index that means no weapon.</summary>
    const int None = -1;

    /// <summary>
    /// Share of the time for reloading, or between two shots, that must have passed. Less than 1, since messages arrive unevenly.
    /// </summary>
    const double Haste = 0.8;

    public Weapons(GameServer server) : base(server)
    {
        Answer(SceneCmd.SelectCommonWheelSlot, (citizen, request) => Take(citizen, request.SlotCfgId, None));
        Answer(SceneCmd.AddItemToCommonWheel, (citizen, request) => Take(citizen, request.SlotCfgId, request.BackpackCellIndex));
        Answer(SceneCmd.UnEquipWeapon, (citizen, _) =>
        {
            PutAway(citizen);
            citizen.Tell(update => update.EquipProto = citizen.State.EquipProto);
        });
        Answer(SceneCmd.AddItemCollectToCommonWheel, ChooseRounds);
        Answer(SceneCmd.ChangeBulletClip, Reload);
        Answer(SceneCmd.RemoveWeaponAppendixFromCell, Unmount);
        Answer(SceneCmd.RepairWeapon, Repair);
        Answer(SceneCmd.StartAim, (citizen, request) => Aim(citizen, request.TargetEntity));
    }

    /// <summary>
    /// Creates the player's belt. Features lists Ledger and Hands before this class: Ledger loads the bag with the weapons, Hands creates
    /// the record for the belt.
    /// </summary>
    internal override void Enter(Citizen citizen)
    {
        if (Server.Tables.Weapon.Count == 0)
            return;
        Greet(citizen);
        lock (Universe.Door)
        {
            citizen.Arms = new Arms();
            Affairs.ChangeWheel(citizen, static wheel => wheel.NowActiveSlotIndex = WeaponWheel.BareHands, isTold: false);
            Fill(citizen, isTold: false);
            if (citizen.Scene.FindBefore(citizen.Role) is { } before && InHand(before.Hands) != null)
                TakeOver(citizen, before);
        }
    }

    /// <summary>Gives a player who returns to a scene the weapon that was in the hand before.</summary>
    void TakeOver(Citizen citizen, Past before)
    {
        var slot = before.Wheel.NowActiveSlotIndex;
        if (SlotOf(before.Wheel, slot) is not { BackpackCellIndex: var cell } || SlotOf(citizen, slot) is not { } own)
            return;
        var place = citizen.Arms!.Cells.FindIndex(known => known.Number == cell);
        if (place < 0)
            return;
        Affairs.ChangeWheel(citizen, wheel => (wheel.NowActiveSlotIndex, own.BackpackCellIndex) = (slot, cell), isTold: false);
        citizen.State.EquipProto!.ActiveWeaponCellIndex = place;
        citizen.State.EquipProto.ActiveHandheldCellIndex = None;
    }

    /// <summary>Rebuilds the belt and the wheel after the player's bag was replaced.</summary>
    internal void Rearm(Citizen citizen)
    {
        if (citizen.Arms == null)
            return;
        Aim(citizen, 0);
        citizen.Arms = new Arms();
        citizen.State.EquipProto!.WeaponList.Clear();
        citizen.State.EquipProto.ActiveWeaponCellIndex = None;
        Affairs.ChangeWheel(citizen, static wheel => wheel.SlotList.Clear(), isTold: false);
        Fill(citizen, isTold: false);
        citizen.Tell(update => update.EquipProto = citizen.State.EquipProto);
    }

    /// <summary>Adds new weapons to the belt after a change of the bag, and tells the clients.</summary>
    internal void Arm(Citizen citizen)
    {
        if (Fill(citizen, isTold: true))
            citizen.Tell(update => update.EquipProto = citizen.State.EquipProto);
    }

    /// <summary>
    /// Updates the belt and the wheel. Returns whether the belt has changed. <paramref name="isTold"/> is that of <see
    /// cref="Affairs.ChangeWheel"/>.
    /// </summary>
    bool Fill(Citizen citizen, bool isTold)
    {
        if (citizen.Arms is not { } arms)
            return false;
        var belt = citizen.State.EquipProto!;
        var hasWeapons = false;
        var slots = new List<(int Slot, int Cell)>();
        foreach (var cell in citizen.Goods.Bag.Cells)
        {
            if (cell.Weapon is not { } weapon || !Server.Tables.Weapon.ContainsKey(weapon.Kind))
                continue;
            var place = arms.Cells.FindIndex(own => own.Number == cell.Number);
            if (place >= 0 && ReferenceEquals(arms.Cells[place], cell))
                continue;
            hasWeapons = true;
            if (place >= 0)
            {
                (arms.Cells[place], belt.WeaponList[place].Weapon) = (cell, Write(weapon));
                continue;
            }
            arms.Cells.Add(cell);
            belt.WeaponList.Add(new WeaponCellInfo { Weapon = Write(weapon) });
            // The wheel offers the first weapon of each kind.
            foreach (var slot in Server.Tables.QuickActionSlot.Values)
                if (slot.id != WeaponWheel.BareHands && SlotOf(citizen, slot.id) == null && !slots.Exists(one => one.Slot == slot.id)
                    && Fits(weapon, slot))
                    slots.Add((slot.id, cell.Number));
        }
        // Throwable items are on the wheel, but not on the belt.
        if (!(SlotOf(citizen, Throws.Slot) is { } known && IsThrown(citizen.Goods.Bag.Find(known.BackpackCellIndex)))
            && citizen.Goods.Bag.Cells.FirstOrDefault(IsThrown) is { } pocket)
            slots.Add((Throws.Slot, pocket.Number));
        if (slots.Count > 0)
            Affairs.ChangeWheel(citizen, wheel => slots.ForEach(slot => Put(wheel, slot.Slot, slot.Cell)), isTold);
        return hasWeapons;

        bool IsThrown(Cell? cell) => cell?.Heap is { } heap && Server.Features.Get<Throws>().IsThrowable(heap.Item);
    }

    internal override void Leave(Citizen citizen)
    {
        Aim(citizen, 0);
        Note(citizen);
        citizen.Arms = null;
    }

    /// <summary>
    /// Stores the rounds and wear of the player's weapons in the bag, if there were shots since the last time. That isn't done for each
    /// shot.
    /// </summary>
    internal void Note(Citizen citizen)
    {
        if (citizen.Arms is not { HasFired: true, Cells: var cells } arms)
            return;
        arms.HasFired = false;
        Server.Features.Get<Ledger>().Change(citizen.Role.Id, goods =>
        {
            // If the player has reconnected, the bag may have changed since, so only cells that still hold the same kind of weapon are
            // updated.
            for (var place = 0; place < cells.Count; place++)
                if (WeaponAt(citizen, place) is var weapon && goods.Now.Bag.Find(cells[place].Number)?.Weapon?.Kind == weapon.Kind)
                    goods.Put(new Cell(cells[place].Number, Weapon: weapon));
        });
    }

    /// <summary>Returns a weapon of the belt in its current state.</summary>
    static OwnedWeapon WeaponAt(Citizen citizen, int place) => GoodsMessages.Read(citizen.State.EquipProto!.WeaponList[place].Weapon!);

    /// <summary>Sets the entity at which the player aims; 0 for none. The target's state lists everybody who aims at it.</summary>
    void Aim(Citizen citizen, ulong target)
    {
        if (citizen.Arms is not { } arms || arms.Target == target)
            return;
        Tell(arms.Target, static (list, by) => list.Remove(by));
        Tell(arms.Target = target, static (list, by) => list.Add(by));

        void Tell(ulong aimedAt, Action<PBList<ulong>, ulong> change)
        {
            if (citizen.Scene.Find(aimedAt) is { State.PersonStatus: { } status } player)
            {
                change(status.AimEntityList, citizen.Entity);
                player.Tell(update => update.PersonStatus = status);
            }
            else if (citizen.Scene.Entities.Find<Npc>(aimedAt) is { State.PersonStatus: { } known } npc)
            {
                change(known.AimEntityList, citizen.Entity);
                npc.Tell(update => update.PersonStatus = known);
            }
        }
    }

    /// <summary>Returns the weapon in the player's hand; null for bare hands.</summary>
    internal static WeaponProto? InHand(Citizen citizen) => InHand(citizen.State.EquipProto);

    static WeaponProto? InHand(EquipmentCompProto? hands) => hands is { ActiveWeaponCellIndex: var place } belt
        && (uint)place < (uint)belt.WeaponList.Count ? belt.WeaponList[place].Weapon : null;

    internal static float ValueOf(WeaponProto weapon, Property property, float otherwise = 0) =>
        weapon.WeaponGunData?.EnhanceList.Find(enhance => enhance.EnhanceType == (int)property)?.Base ?? otherwise;

    /// <summary>Returns the number of pellets in a shot.</summary>
    internal int PelletsOf(WeaponProto weapon) =>
        Math.Max(Server.Tables.GunFeature.GetValueOrDefault(weapon.WeaponId)?.scatterCount ?? 1, 1);

    /// <summary>Handles a shot. Returns false if it is impossible. Shots from just before a change of weapon are ignored.</summary>
    internal bool Fire(Citizen citizen, ShotData shot)
    {
        if (shot.ShooterEntity != citizen.Entity || shot.BulletNum is < 1 or > 50)
            return false;
        if (InHand(citizen) is not { } weapon || shot.WeaponCellIndex != citizen.State.EquipProto!.ActiveWeaponCellIndex
            || citizen.Arms is not { } arms || !citizen.CanAct)
            return true;
        var rounds = Attribute(weapon, Loaded);
        arms.Rate ??= new Budget(Server.Clock, ValueOf(weapon, Property.AttackSpeed, 1) / Haste, seconds: 1.5);
        for (var i = 0; i < shot.BulletNum; i++)
        {
            if (rounds.CurrentValue < 1 || IsWornOut(weapon) || !arms.Rate.Spend(1))
                return false;
            rounds.CurrentValue--;
            arms.HasFired = true;
            Wear(citizen, weapon, arms);
            citizen.FiredAt = Universe.Now;
            arms.Remember(Universe.Now, PelletsOf(weapon));
        }
        citizen.TellSelf(update => update.EquipProto = citizen.State.EquipProto);
        citizen.Scene.Show(citizen, new SceneEvent { EnumType = SceneEventType.Shot, Shot = shot });
        var isLoud = !(ValueOf(weapon, Property.HideFlame) > 0);
        Server.Features.Get<Neighbours>().HearShot(citizen, isLoud);
        if (isLoud)
            citizen.Scene.Fired();
        return true;
    }

    /// <summary>Puts the weapon away, because the player takes something else.</summary>
    internal void PutAway(Citizen citizen)
    {
        if (citizen.State.EquipProto!.ActiveWeaponCellIndex == None)
            return;
        citizen.State.EquipProto.ActiveWeaponCellIndex = None;
        TellWheel(citizen, WeaponWheel.BareHands, None);
    }

    void Take(Citizen citizen, int slot, int cell)
    {
        if (citizen.Vitals.IsDead || citizen.Arms is not { } arms || !Server.Tables.QuickActionSlot.TryGetValue(slot, out var row))
            throw new RefusedException("The player can't take a weapon from this slot now.");
        var belt = citizen.State.EquipProto!;
        if (slot == Throws.Slot)
        {
            var thrown = cell != None ? cell : SlotOf(citizen, slot)?.BackpackCellIndex ?? None;
            Server.Features.Get<Throws>().Hold(citizen, thrown);
            TellWheel(citizen, slot, thrown);
            citizen.Tell(update => update.EquipProto = belt);
            return;
        }
        var chosen = cell != None ? cell : SlotOf(citizen, slot)?.BackpackCellIndex ?? None;
        var place = arms.Cells.FindIndex(own => own.Number == chosen && Fits(own.Weapon!, row));
        if (place < 0 && cell == None && slot != WeaponWheel.BareHands)
            place = arms.Cells.FindIndex(own => Fits(own.Weapon!, row));
        if (place < 0 && slot != WeaponWheel.BareHands)
            throw new RefusedException("The player has no weapon for this slot.");
        belt.ActiveWeaponCellIndex = place;
        if (place >= 0 || Server.Features.Get<Throws>().IsInHand(citizen))
            belt.ActiveHandheldCellIndex = None;
        arms.Rate = null;
        arms.ReloadedAt = double.NegativeInfinity;
        TellWheel(citizen, slot, place < 0 ? None : arms.Cells[place].Number);
        citizen.Tell(update => update.EquipProto = belt);
    }

    static AttributeProto Attribute(WeaponProto weapon, int key) => weapon.Attributes.Find(attribute => attribute.Key == key)!;

    bool Fits(OwnedWeapon weapon, QuickActionSlot slot) =>
        Server.Tables.ItemBase.GetValueOrDefault(Server.Tables.Weapon[weapon.Kind].itemId) is { } item && WeaponWheel.Takes(slot, item);

    static CommonSlotProto? SlotOf(Citizen citizen, int slot) => SlotOf(Affairs.WheelOf(citizen), slot);

    static CommonSlotProto? SlotOf(CommonWheelProto wheel, int slot) => wheel.SlotList.Find(known => known.SlotCfgId == slot);

    static void TellWheel(Citizen citizen, int slot, int cell) => Affairs.ChangeWheel(citizen, wheel =>
    {
        wheel.NowActiveSlotIndex = slot;
        if (cell != None || slot == WeaponWheel.BareHands)
            Put(wheel, slot, cell);
    });

    /// <summary>Puts a cell of the bag into a slot of the wheel.</summary>
    static void Put(CommonWheelProto wheel, int slot, int cell)
    {
        if (SlotOf(wheel, slot) is not { } known)
            wheel.SlotList.Add(known = new CommonSlotProto { SlotCfgId = slot });
        known.BackpackCellIndex = cell;
    }

    /// <summary>Gives a new player a pistol, if no shop sells it.</summary>
    void Greet(Citizen citizen)
    {
        var item = Server.Tables.Weapon.GetValueOrDefault(Welcome)?.itemId ?? 0;
        if (item != 0 && !Server.Tables.ShopGood.Values.Any(good => good.itemId == item))
            Server.Features.Get<Gifts>().Give(citizen, item, () =>
            {
                if (citizen.Goods.Bag.Room == 0)
                    return false;
                Server.Features.Get<Ledger>().Change(citizen.Role.Id, goods => goods.Add(MakeNew(Welcome)));
                return true;
            });
    }
}
