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

    /// There may be something new in his bag.
    internal void Arm(Citizen citizen)
    {
        if (!Fill(citizen))
            return;
        citizen.Tell(update => update.EquipProto = citizen.State.EquipProto);
        citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto { CommonWheel = citizen.Belongings.CommonWheel });
    }

    /// False when all of them hang on his belt already.
    bool Fill(Citizen citizen)
    {
        if (Of(citizen) is not { } arms)
            return false;
        var before = arms.Cells.Count;
        foreach (var cell in citizen.Belongings.BackpackInfo!.BackCellList)
            if (cell.ItemInfo?.Weapon is { } weapon && Server.Tables.Weapon.ContainsKey(weapon.WeaponId) && !arms.Cells.Contains(cell))
            {
                Refresh(weapon);
                arms.Cells.Add(cell);
                // The first of its kind is the one that the wheel offers.
                foreach (var slot in Server.Tables.QuickActionSlot.Values)
                    if (slot.id != WeaponWheel.BareHands && SlotOf(citizen, slot.id) == null && Fits(cell, slot))
                        WheelOf(citizen).SlotList.Add(new CommonSlotProto { SlotCfgId = slot.id, BackpackCellIndex = cell.CellIndex });
                citizen.State.EquipProto!.WeaponList.Add(new WeaponCellInfo { Weapon = weapon });
            }
        // What is thrown isn't on the belt.
        var pocket = citizen.Belongings.BackpackInfo.BackCellList.Find(cell => Server.Features.Get<Throws>().IsThrowable(cell.ItemInfo?.Item?.PropId ?? 0));
        if (pocket == null || SlotOf(citizen, Throws.Slot) is { } slotOfThrown
            && Server.Features.Get<Throws>().IsThrowable(citizen.Belongings.BackpackInfo.BackCellList
                .Find(cell => cell.CellIndex == slotOfThrown.BackpackCellIndex)?.ItemInfo?.Item?.PropId ?? 0))
            return arms.Cells.Count > before;
        if (SlotOf(citizen, Throws.Slot) is not { } known)
            WheelOf(citizen).SlotList.Add(known = new CommonSlotProto { SlotCfgId = Throws.Slot });
        known.BackpackCellIndex = pocket.CellIndex;
        return true;
    }

    internal override void Leave(Citizen citizen)
    {
        Aim(citizen, 0);
        if (all.Remove(citizen.Entity, out var arms) && arms.HasFired)
            Server.Features.Get<Belongings>().Save(citizen);
    }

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
            Wear(citizen, weapon, arms);
            arms.HasFired = true;
            citizen.FiredAt = Universe.Now;
            arms.Remember(Universe.Now, PelletsOf(weapon));
        }
        Keep(citizen, arms);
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
        var place = arms.Cells.FindIndex(own => own.CellIndex == chosen && Fits(own, row));
        if (place < 0 && cell == None && slot != WeaponWheel.BareHands)
            place = arms.Cells.FindIndex(own => Fits(own, row));
        if (place < 0 && slot != WeaponWheel.BareHands)
            throw new RefusedException("He has no such weapon.");
        belt.ActiveWeaponCellIndex = place;
        if (place >= 0 || Server.Features.Get<Throws>().IsInHand(citizen))
            belt.ActiveHandheldCellIndex = None;
        arms.Rate = null;
        arms.ReloadedAt = double.NegativeInfinity;
        TellWheel(citizen, slot, place < 0 ? None : arms.Cells[place].CellIndex);
        citizen.Tell(update => update.EquipProto = belt);
    }

    static AttributeProto Attribute(WeaponProto weapon, int key) => weapon.Attributes.Find(attribute => attribute.Key == key)!;

    /// What hangs on the belt is a copy of what lies in the bag.
    static void Keep(Citizen citizen, Arms arms)
    {
        var belt = citizen.State.EquipProto!;
        arms.Cells[belt.ActiveWeaponCellIndex].ItemInfo!.Weapon = belt.WeaponList[belt.ActiveWeaponCellIndex].Weapon;
    }

    bool Fits(BackpackCellProto cell, QuickActionSlot slot) => cell.ItemInfo?.Weapon is { } weapon
        && Server.Tables.ItemBase.GetValueOrDefault(Server.Tables.Weapon[weapon.WeaponId].itemId) is { } item
        && WeaponWheel.Takes(slot, item);

    static CommonWheelProto WheelOf(Citizen citizen) =>
        citizen.Belongings.CommonWheel!.WheelList.Find(static wheel => wheel.WheelCfgId == WeaponWheel.Number)!;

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
        citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto { CommonWheel = citizen.Belongings.CommonWheel });
    }

    /// Where nobody sells such a weapon. What somebody has had once, he never gets anew.
    void Greet(Citizen citizen)
    {
        var item = Server.Tables.Weapon.GetValueOrDefault(Welcome)?.itemId ?? 0;
        if (item != 0 && !Server.Tables.ShopGood.Values.Any(good => good.itemId == item))
            Server.Features.Get<Gifts>().Give(citizen, item, () => PutIntoBag(citizen));
    }

    bool PutIntoBag(Citizen citizen)
    {
        var bag = citizen.Belongings.BackpackInfo!;
        var free = Enumerable.Range(0, bag.MaxSize).FirstOrDefault(index => !bag.BackCellList.Exists(cell => cell.CellIndex == index && cell.ItemInfo != null), None);
        if (free == None)
            return false;
        if (bag.BackCellList.Find(cell => cell.CellIndex == free) is not { } place)
            bag.BackCellList.Add(place = new BackpackCellProto { CellIndex = free });
        place.ItemInfo = new ItemProto { ItemType = 1, Weapon = Make(Welcome) };
        Server.Features.Get<Belongings>().Save(citizen);
        return true;
    }

    internal bool IsWeapon(int item) => item != 0 && Server.Tables.Weapon.Values.Any(row => row.itemId == item);

    /// Null for an item that is no weapon.
    internal ItemProto? MakeOfItem(int item) => Server.Tables.Weapon.Values.FirstOrDefault(row => row.itemId == item && item != 0) is { } row
        ? new ItemProto { ItemType = 1, Weapon = Make(row.id) } : null;

    /// New, with a full magazine.
    internal WeaponProto Make(int id)
    {
        var weapon = new WeaponProto { WeaponId = id, WeaponType = (int)Server.Tables.Weapon[id].weaponType, WeaponLevel = 1, WeaponQuality = 1 };
        if (Server.Tables.Gun.GetValueOrDefault(id) is { } gun)
            weapon.WeaponGunData = new GunDataProto { GunId = id, AppendixList = { new GunAppendixProto { AppendixCell = 1, AppendixId = gun.defaultAppendixId } } };
        // What it can't do without.
        if (Server.Tables.Gun.GetValueOrDefault(id) is { appendixTemplateId: var template }
            && Server.Tables.AppendixTemplate.GetValueOrDefault(template)?.scope is [var scope, ..])
            weapon.WeaponGunData!.AppendixList.Add(new GunAppendixProto { AppendixCell = (int)ConfigEnum.GunAppendixPartType.Scope, AppendixId = scope });
        Refresh(weapon);
        return weapon;
    }

    /// Null for an item that can't be mounted on any gun.
    internal GunAppendix? PartOf(int item) =>
        Server.Tables.GunAppendix.Values.FirstOrDefault(part => part.itemId == item && part.appendixType != ConfigEnum.GunAppendixPartType.Body);

    /// On the gun in his hand. What was there before goes back into the bag.
    internal void Mount(Citizen citizen, GunAppendix part, int cell, UserDataProto news)
    {
        if (InHand(citizen) is not { WeaponGunData.AppendixList: { } parts } weapon || Of(citizen) is not { } arms
            || !part.adaptableWeaponList.Contains(weapon.WeaponId))
            throw new RefusedException("It doesn't fit what he holds.", Refusal.DoesntFit);
        if (parts.Exists(own => own.AppendixId == part.id))
            throw new RefusedException("It has one already.", Refusal.MountedAlready);
        var bag = Server.Features.Get<Belongings>();
        var place = parts.Find(own => own.AppendixCell == (int)part.appendixType);
        PBList<MailItem> old = place == null ? [] : [new MailItem { Id = (uint)Server.Tables.GunAppendix[place.AppendixId].itemId, Num = 1 }];
        if (!bag.HasRoom(citizen, old))
            throw new RefusedException("The bag is full.", Refusal.BagFull);
        bag.TakeFrom(citizen, cell, 1, news);
        bag.Add(citizen, old, news);
        if (place == null)
            parts.Add(place = new GunAppendixProto { AppendixCell = (int)part.appendixType });
        place.AppendixId = part.id;
        Refresh(weapon);
        Keep(citizen, arms);
        bag.Save(citizen);
        citizen.Tell(update => update.EquipProto = citizen.State.EquipProto);
    }

    /// <summary>Takes a part off a gun and puts it into the bag.</summary>
    void Unmount(Citizen citizen, RemoveWeaponAppendixFromCellReq request)
    {
        if (citizen.Vitals.IsDead || Of(citizen) is not { } arms || (uint)request.TargetEquip >= (uint)arms.Cells.Count
            || citizen.State.EquipProto!.WeaponList[request.TargetEquip].Weapon is not { WeaponGunData.AppendixList: { } parts } weapon
            || parts.Find(own => own.AppendixCell == request.AppendixCellId) is not { } part
            || Server.Tables.GunAppendix.GetValueOrDefault(part.AppendixId) is not { } row || PartOf(row.itemId) == null || IsFixed(weapon, row))
            throw new RefusedException("That can't be taken off.", Refusal.DoesntFit);
        var bag = Server.Features.Get<Belongings>();
        PBList<MailItem> things = [new MailItem { Id = (uint)row.itemId, Num = 1 }];
        if (!bag.HasRoom(citizen, things))
            throw new RefusedException("The bag is full.", Refusal.BagFull);
        var news = new UserDataProto();
        bag.Add(citizen, things, news);
        parts.Remove(part);
        Refresh(weapon);
        var cell = arms.Cells[request.TargetEquip];
        cell.ItemInfo!.Weapon = weapon;
        bag.Tell(citizen, cell, news);
        bag.Save(citizen);
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
        citizen.Tell(update => update.EquipProto = citizen.State.EquipProto);
    }

    /// <summary>Tells whether a gun can't do without this part, as a long rifle without its scope.</summary>
    bool IsFixed(WeaponProto weapon, GunAppendix part) =>
        GunRules.IsFixed(Server.Tables.Gun.GetValueOrDefault(weapon.WeaponId), Server.Tables.AppendixTemplate, part.id);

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
