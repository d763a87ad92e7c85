using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Rules.Combat.WeaponAttributes;
using Property = Veyra.Config.ConfigEnum.WeaponPropertyType;

namespace Veyra.Server.World;

/// <summary>Builds weapons from the tables, and mounts and removes their parts.</summary>
sealed partial class Weapons
{
    /// <summary>Additional damage for each degree of a round's quality above the first, as a share.</summary>
    const float Better = 0.15f;

    internal bool IsWeapon(int item) => item != 0 && Server.Tables.Weapon.Values.Any(row => row.itemId == item);

    /// <summary>Returns null if the item isn't a weapon.</summary>
    internal OwnedWeapon? MakeOfItem(int item) =>
        Server.Tables.Weapon.Values.FirstOrDefault(row => row.itemId == item && item != 0) is { } row ? MakeNew(row.id) : null;

    /// <summary>Returns a new weapon with a full magazine and the parts that it needs.</summary>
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

    /// <summary>Returns a new weapon in the form that clients read.</summary>
    internal WeaponProto Make(int id) => Write(MakeNew(id));

    /// <summary>Returns a weapon in the form that clients read, with the current values of the tables.</summary>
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

    /// <summary>Returns null if the item can't be mounted on any gun.</summary>
    internal GunAppendix? PartOf(int item) =>
        Server.Tables.GunAppendix.Values
            .FirstOrDefault(part => part.itemId == item && part.appendixType != ConfigEnum.GunAppendixPartType.Body);

    /// <summary>Mounts a part on the gun in the player's hand. The part that was there returns to the bag.</summary>
    internal void Mount(Citizen citizen, GunAppendix part, int cell)
    {
        if (InHand(citizen) is not { WeaponGunData: not null } || citizen.Arms is not { } arms
            || citizen.State.EquipProto!.ActiveWeaponCellIndex is var hand && WeaponAt(citizen, hand) is var weapon
            && !part.adaptableWeaponList.Contains(weapon.Kind))
            throw new RefusedException("This part doesn't fit the weapon in the player's hand.", Refusal.DoesntFit);
        if (weapon.Parts.Any(own => own.Part == part.id))
            throw new RefusedException("The weapon already has this part.", Refusal.MountedAlready);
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
        var arms = citizen.Arms;
        var weapon = !citizen.Vitals.IsDead && (uint)request.TargetEquip < (uint)(arms?.Cells.Count ?? 0)
            ? WeaponAt(citizen, request.TargetEquip) : null;
        var part = weapon?.Parts.FirstOrDefault(own => own.Place == request.AppendixCellId) ?? default;
        if (weapon == null || Server.Tables.GunAppendix.GetValueOrDefault(part.Part) is not { } row || PartOf(row.itemId) == null
            || IsFixed(weapon.Kind, row))
            throw new RefusedException("This part can't be removed from the weapon.", Refusal.DoesntFit);
        Server.Features.Get<Ledger>().Change(citizen, goods =>
        {
            goods.Add(row.itemId);
            goods.Put(new Cell(arms!.Cells[request.TargetEquip].Number, Weapon: weapon with { Parts = weapon.Parts.Remove(part) }));
        });
    }

    /// <summary>Tells whether a gun needs this part, as a long rifle needs its scope.</summary>
    bool IsFixed(int weapon, GunAppendix part) =>
        GunRules.IsFixed(Server.Tables.Gun.GetValueOrDefault(weapon), Server.Tables.AppendixTemplate, part.id);

    /// <summary>Adds the effect of one part. Some properties are percentages.</summary>
    static void Enhance(GunDataProto gun, Property property, float value)
    {
        if (gun.EnhanceList.Find(enhance => enhance.EnhanceType == (int)property) is not { } known)
            gun.EnhanceList.Add(known = new WeaponAppendixEnhanceProto { EnhanceType = (int)property });
        if (property is Property.ReloadTime or Property.ScatteringCoefficient)
            known.Percent += value;
        else
            known.Base += value;
    }

    /// <summary>Computes the properties of a gun from its parts and the current tables.</summary>
    void Refresh(WeaponProto weapon)
    {
        if (weapon.WeaponGunData is not { } parts || Server.Tables.Gun.GetValueOrDefault(weapon.WeaponId) is not { } gun)
            return;
        var round = (int)(weapon.Attributes.Find(static attribute => attribute.Key == Round)?.CurrentValue ?? 0);
        if (!gun.bulletId.Contains(round))
            round = gun.bulletId.FirstOrDefault(1);
        var quality = Server.Tables.ItemBaseAttribute.GetValueOrDefault(round)
            ?.GetValueOrDefault(ConfigConst.GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_QUALITY) ?? 1;
        var more = 1 + Better * Math.Max((float)quality - 1, 0);
        parts.EnhanceList.Clear();
        foreach (var part in parts.AppendixList)
            foreach (var (function, value) in Server.Tables.GunAppendix.GetValueOrDefault(part.AppendixId)?.function ?? [])
                if (Server.Tables.WeaponAppendixFunc.GetValueOrDefault(function) is { } row)
                    Enhance(parts, row.effectType, row.effectType == Property.AttackDamage ? value * more : value);
        var most = (int)ValueOf(weapon, Property.BulletVolume, 1);
        var loaded = weapon.Attributes.Find(static attribute => attribute.Key == Loaded)?.CurrentValue ?? most;
        var endurance = Server.Tables.Weapon[weapon.WeaponId].maxDurability;
        var left = Math.Min(weapon.Attributes.Find(static attribute => attribute.Key == EnduranceLeft)?.CurrentValue ?? endurance,
            endurance);
        weapon.Attributes.Clear();
        foreach (var (key, value) in new[]
        {
            (Capacity, most), (Loaded, Math.Min(loaded, most)), (Round, round), (RoundKind, (int)KindOf(gun, round)),
            (Endurance, endurance), (EnduranceLeft, left),
        })
            if (endurance > 0 || key is not (Endurance or EnduranceLeft))
                weapon.Attributes.Add(new AttributeProto { Key = key, BaseValue = value, CurrentValue = value });
    }
}
