using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.Accounts;
using static Veyra.Rules.Combat.WeaponAttributes;
using Property = Veyra.Config.ConfigEnum.WeaponPropertyType;

namespace Veyra.Server.World;

/// The weapons that people carry: they lie in the bag and hang on the belt, the wheel says which one is in the hand, and here their
/// rounds are counted.
sealed partial class Weapons : Feature
{
    /// Whoever is new has this one, once, unless he can buy it.
    const int Welcome = 10001;

    const int None = -1;

    /// Of the time that it takes to reload, and of the pause between two shots, what may be saved by messages that come unevenly.
    const double Haste = 0.8;

    /// Of what a round does, for each degree of quality above the first.
    const float Better = 0.15f;

    readonly Dictionary<ulong, Arms> all = [];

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

    /// <summary>Needs his bag and his hands: Features lists those before it.</summary>
    internal override void Enter(Citizen citizen)
    {
        if (Server.Tables.Weapon.Count == 0)
            return;
        Greet(citizen);
        lock (Universe.Door)
        {
            all[citizen.Entity] = new Arms();
            WheelOf(citizen).NowActiveSlotIndex = WeaponWheel.BareHands;
            Fill(citizen);
        }
    }

    /// His bag is another one now.
    internal void Rearm(Citizen citizen)
    {
        if (!all.ContainsKey(citizen.Entity))
            return;
        Aim(citizen, 0);
        all[citizen.Entity] = new Arms();
        citizen.State.EquipProto!.WeaponList.Clear();
        citizen.State.EquipProto.ActiveWeaponCellIndex = None;
        WheelOf(citizen).SlotList.Clear();
        Fill(citizen);
        citizen.Tell(update => update.EquipProto = citizen.State.EquipProto);
    }

    /// <summary>Follows a change of the bag: hangs new weapons on the belt, and tells the player of them and of his wheel.</summary>
    internal void Arm(Citizen citizen)
    {
        var (hasWeapons, hasSlots) = Fill(citizen);
        if (hasWeapons)
            citizen.Tell(update => update.EquipProto = citizen.State.EquipProto);
        if (hasSlots)
            citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto { CommonWheel = citizen.Affairs.CommonWheel });
    }

    /// <summary>Returns whether the belt and the wheel have changed.</summary>
    (bool HasWeapons, bool HasSlots) Fill(Citizen citizen)
    {
        if (Of(citizen) is not { } arms)
            return default;
        var (belt, wheel) = (citizen.State.EquipProto!, WheelOf(citizen));
        var (hasWeapons, hasSlots) = (false, false);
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
            // The first of its kind is the one that the wheel offers.
            foreach (var slot in Server.Tables.QuickActionSlot.Values)
                if (slot.id != WeaponWheel.BareHands && SlotOf(citizen, slot.id) == null && Fits(weapon, slot))
                {
                    wheel.SlotList.Add(new CommonSlotProto { SlotCfgId = slot.id, BackpackCellIndex = cell.Number });
                    hasSlots = true;
                }
        }
        // What is thrown isn't on the belt.
        if (SlotOf(citizen, Throws.Slot) is { } known && IsThrown(citizen.Goods.Bag.Find(known.BackpackCellIndex))
            || citizen.Goods.Bag.Cells.FirstOrDefault(IsThrown) is not { } pocket)
            return (hasWeapons, hasSlots);
        if (SlotOf(citizen, Throws.Slot) is not { } slotOfThrown)
            wheel.SlotList.Add(slotOfThrown = new CommonSlotProto { SlotCfgId = Throws.Slot });
        slotOfThrown.BackpackCellIndex = pocket.Number;
        return (hasWeapons, true);

        bool IsThrown(Cell? cell) => cell?.Heap is { } heap && Server.Features.Get<Throws>().IsThrowable(heap.Item);
    }

    internal override void Leave(Citizen citizen)
    {
        Aim(citizen, 0);
        if (Of(citizen) is { HasFired: true })
            Note(citizen);
        all.Remove(citizen.Entity);
    }

    /// <summary>Puts into his goods what he has fired, and how much his weapons are worn. While he fires, nothing is written.</summary>
    internal void Note(Citizen citizen)
    {
        if (Of(citizen) is not { Cells: { Count: > 0 } cells })
            return;
        Server.Features.Get<Ledger>().Change(citizen.Role.Id, goods =>
        {
            for (var place = 0; place < cells.Count; place++)
                goods.Put(new Cell(cells[place].Number, Weapon: WeaponAt(citizen, place)));
        });
    }

    /// <summary>Returns a weapon of his belt as it is now, with the rounds that are left.</summary>
    static OwnedWeapon WeaponAt(Citizen citizen, int place) => GoodsMessages.Read(citizen.State.EquipProto!.WeaponList[place].Weapon!);

    /// At one at a time; 0 for nobody. Whoever is aimed at has it in his record.
    void Aim(Citizen citizen, ulong target)
    {
        if (Of(citizen) is not { } arms || arms.Target == target)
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

    internal Arms? Of(Citizen citizen) => all.GetValueOrDefault(citizen.Entity);

    /// What he holds ready; null for bare hands.
    internal static WeaponProto? InHand(Citizen citizen) => citizen.State.EquipProto is { ActiveWeaponCellIndex: var place } belt
        && (uint)place < (uint)belt.WeaponList.Count ? belt.WeaponList[place].Weapon : null;

    internal static float ValueOf(WeaponProto weapon, Property property, float otherwise = 0) =>
        weapon.WeaponGunData?.EnhanceList.Find(enhance => enhance.EnhanceType == (int)property)?.Base ?? otherwise;

    /// Null for a weapon that is something else than a gun.
    internal int PelletsOf(WeaponProto weapon) => Math.Max(Server.Tables.GunFeature.GetValueOrDefault(weapon.WeaponId)?.scatterCount ?? 1, 1);

    /// False when nobody fires like that. What was fired just before the weapon changed is forgotten.
    internal bool Fire(Citizen citizen, ShotData shot)
    {
        if (shot.ShooterEntity != citizen.Entity || shot.BulletNum is < 1 or > 50)
            return false;
        if (InHand(citizen) is not { } weapon || shot.WeaponCellIndex != citizen.State.EquipProto!.ActiveWeaponCellIndex
            || Of(citizen) is not { } arms || citizen.Vitals.IsDead)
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
        citizen.TellHim(update => update.EquipProto = citizen.State.EquipProto);
        citizen.Scene.Show(citizen, new SceneEvent { EnumType = SceneEventType.Shot, Shot = shot });
        var isLoud = !(ValueOf(weapon, Property.HideFlame) > 0);
        Server.Features.Get<Neighbours>().Alarm(citizen.Scene, citizen.Role.Place, citizen, metres: isLoud ? 25 : 6, what: Happening.ShotNear);
        if (isLoud)
            citizen.Scene.Fired();
        return true;
    }

    /// Something else is in his hand now.
    internal void PutAway(Citizen citizen)
    {
        if (citizen.State.EquipProto!.ActiveWeaponCellIndex == None)
            return;
        citizen.State.EquipProto.ActiveWeaponCellIndex = None;
        TellWheel(citizen, WeaponWheel.BareHands, None);
    }

    void Take(Citizen citizen, int slot, int cell)
    {
        if (citizen.Vitals.IsDead || Of(citizen) is not { } arms || !Server.Tables.QuickActionSlot.TryGetValue(slot, out var row))
            throw new RefusedException("He has no hand free.");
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
            throw new RefusedException("He has no such weapon.");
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

    static CommonWheelProto WheelOf(Citizen citizen) =>
        citizen.Affairs.CommonWheel!.WheelList.Find(static wheel => wheel.WheelCfgId == WeaponWheel.Number)!;

    static CommonSlotProto? SlotOf(Citizen citizen, int slot) => WheelOf(citizen).SlotList.Find(known => known.SlotCfgId == slot);

    static void TellWheel(Citizen citizen, int slot, int cell)
    {
        var wheel = WheelOf(citizen);
        wheel.NowActiveSlotIndex = slot;
        if (cell != None || slot == WeaponWheel.BareHands)
        {
            if (SlotOf(citizen, slot) is not { } known)
                wheel.SlotList.Add(known = new CommonSlotProto { SlotCfgId = slot });
            known.BackpackCellIndex = cell;
        }
        citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto { CommonWheel = citizen.Affairs.CommonWheel });
    }

    /// Where nobody sells such a weapon. What somebody has had once, he never gets anew.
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

    internal bool IsWeapon(int item) => item != 0 && Server.Tables.Weapon.Values.Any(row => row.itemId == item);

    /// Null for an item that is no weapon.
    internal OwnedWeapon? MakeOfItem(int item) =>
        Server.Tables.Weapon.Values.FirstOrDefault(row => row.itemId == item && item != 0) is { } row ? MakeNew(row.id) : null;

    /// <summary>Returns a new weapon, with a full magazine and the parts that it can't do without.</summary>
    OwnedWeapon MakeNew(int id)
    {
        if (Server.Tables.Gun.GetValueOrDefault(id) is not { } gun)
            return new OwnedWeapon(id);
        var body = new GunPart((int)ConfigEnum.GunAppendixPartType.Body, gun.defaultAppendixId);
        return new OwnedWeapon(id)
        {
            Parts = Server.Tables.AppendixTemplate.GetValueOrDefault(gun.appendixTemplateId)?.scope is [var scope, ..]
                ? [body, new GunPart((int)ConfigEnum.GunAppendixPartType.Scope, scope)] : [body],
        };
    }

    /// <summary>Returns a new weapon as clients are told of it.</summary>
    internal WeaponProto Make(int id) => Write(MakeNew(id));

    /// <summary>Returns a weapon as clients are told of it, with the numbers that the tables have today.</summary>
    internal WeaponProto Write(OwnedWeapon own)
    {
        var weapon = new WeaponProto
        {
            WeaponId = own.Kind, WeaponType = (int)(Server.Tables.Weapon.GetValueOrDefault(own.Kind)?.weaponType ?? 0),
            WeaponLevel = 1, WeaponQuality = 1,
        };
        if (own.Parts.Length > 0)
            weapon.WeaponGunData = new GunDataProto { GunId = own.Kind };
        foreach (var (place, part) in own.Parts)
            weapon.WeaponGunData!.AppendixList.Add(new GunAppendixProto { AppendixCell = place, AppendixId = part });
        Add(Round, own.Round > 0 ? own.Round : null);
        Add(Loaded, own.Loaded);
        Add(EnduranceLeft, own.Endurance);
        Refresh(weapon);
        return weapon;

        void Add(int key, double? value)
        {
            if (value is { } known)
                weapon.Attributes.Add(Vitals.Attribute(key, known));
        }
    }

    /// Null for an item that can't be mounted on any gun.
    internal GunAppendix? PartOf(int item) =>
        Server.Tables.GunAppendix.Values.FirstOrDefault(part => part.itemId == item && part.appendixType != ConfigEnum.GunAppendixPartType.Body);

    /// On the gun in his hand. What was there before goes back into the bag.
    internal void Mount(Citizen citizen, GunAppendix part, int cell)
    {
        if (InHand(citizen) is not { WeaponGunData: not null } || Of(citizen) is not { } arms
            || citizen.State.EquipProto!.ActiveWeaponCellIndex is var hand && WeaponAt(citizen, hand) is var weapon
            && !part.adaptableWeaponList.Contains(weapon.Kind))
            throw new RefusedException("It doesn't fit what he holds.", Refusal.DoesntFit);
        if (weapon.Parts.Any(own => own.Part == part.id))
            throw new RefusedException("It has one already.", Refusal.MountedAlready);
        var place = (int)part.appendixType;
        var old = weapon.Parts.Where(own => own.Place == place).ToArray();
        var things = old.Select(own => new Heap(Server.Tables.GunAppendix[own.Part].itemId)).ToArray();
        Server.Features.Get<Ledger>().Change(citizen, goods =>
        {
            goods.CheckRoom(things);
            goods.TakeFrom(cell);
            Array.ForEach(things, goods.Add);
            var now = new GunPart(place, part.id);
            var parts = old is [var known, ..] ? weapon.Parts.Replace(known, now) : weapon.Parts.Add(now);
            goods.Note(arms.Cells[hand].Number, weapon with { Parts = parts });
        });
    }

    /// <summary>Takes a part off a gun and puts it into the bag.</summary>
    void Unmount(Citizen citizen, RemoveWeaponAppendixFromCellReq request)
    {
        var arms = Of(citizen);
        var weapon = !citizen.Vitals.IsDead && (uint)request.TargetEquip < (uint)(arms?.Cells.Count ?? 0)
            ? WeaponAt(citizen, request.TargetEquip) : null;
        var part = weapon?.Parts.FirstOrDefault(own => own.Place == request.AppendixCellId) ?? default;
        if (weapon == null || Server.Tables.GunAppendix.GetValueOrDefault(part.Part) is not { } row || PartOf(row.itemId) == null
            || IsFixed(weapon.Kind, row))
            throw new RefusedException("That can't be taken off.", Refusal.DoesntFit);
        Server.Features.Get<Ledger>().Change(citizen, goods =>
        {
            goods.Add(row.itemId);
            goods.Put(new Cell(arms!.Cells[request.TargetEquip].Number, Weapon: weapon with { Parts = weapon.Parts.Remove(part) }));
        });
    }

    /// <summary>Tells whether a gun can't do without this part, as a long rifle without its scope.</summary>
    bool IsFixed(int weapon, GunAppendix part) =>
        GunRules.IsFixed(Server.Tables.Gun.GetValueOrDefault(weapon), Server.Tables.AppendixTemplate, part.id);

    /// All its parts count together. Some numbers are percent.
    static void Enhance(GunDataProto gun, Property property, float value)
    {
        if (gun.EnhanceList.Find(enhance => enhance.EnhanceType == (int)property) is not { } known)
            gun.EnhanceList.Add(known = new WeaponAppendixEnhanceProto { EnhanceType = (int)property });
        if (property is Property.ReloadTime or Property.ScatteringCoefficient)
            known.Percent += value;
        else
            known.Base += value;
    }

    /// The numbers of a gun are those of its parts, as the tables have them today.
    void Refresh(WeaponProto weapon)
    {
        if (weapon.WeaponGunData is not { } parts || Server.Tables.Gun.GetValueOrDefault(weapon.WeaponId) is not { } gun)
            return;
        var round = (int)(weapon.Attributes.Find(static attribute => attribute.Key == Round)?.CurrentValue ?? 0);
        if (!gun.bulletId.Contains(round))
            round = gun.bulletId.FirstOrDefault(1);
        var quality = Server.Tables.ItemBaseAttribute.GetValueOrDefault(round)?.GetValueOrDefault(ConfigConst.GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_QUALITY) ?? 1;
        parts.EnhanceList.Clear();
        foreach (var part in parts.AppendixList)
            foreach (var (function, value) in Server.Tables.GunAppendix.GetValueOrDefault(part.AppendixId)?.function ?? [])
                if (Server.Tables.WeaponAppendixFunc.GetValueOrDefault(function) is { } row)
                    Enhance(parts, row.effectType, row.effectType == Property.AttackDamage ? value * (1 + Better * Math.Max((float)quality - 1, 0)) : value);
        var most = (int)ValueOf(weapon, Property.BulletVolume, 1);
        var loaded = weapon.Attributes.Find(static attribute => attribute.Key == Loaded)?.CurrentValue ?? most;
        var endurance = Server.Tables.Weapon[weapon.WeaponId].maxDurability;
        var left = Math.Min(weapon.Attributes.Find(static attribute => attribute.Key == EnduranceLeft)?.CurrentValue ?? endurance,
            endurance);
        weapon.Attributes.Clear();
        foreach (var (key, value) in new[] { (Capacity, most), (Loaded, Math.Min(loaded, most)), (Round, round), (RoundKind, (int)KindOf(gun, round)),
            (Endurance, endurance), (EnduranceLeft, left) })
            if (endurance > 0 || key is not (Endurance or EnduranceLeft))
                weapon.Attributes.Add(new AttributeProto { Key = key, BaseValue = value, CurrentValue = value });
    }
}
