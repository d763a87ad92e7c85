using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Rules.Combat.WeaponAttributes;
using Property = Veyra.Config.ConfigEnum.WeaponPropertyType;

namespace Veyra.Server.World;

/// <summary>Reloads guns. The rounds that belong to a gun may be endless; special ones are in the bag.</summary>
sealed partial class Weapons
{
    void Reload(Citizen citizen, ChangeBulletClipReq request)
    {
        if (InHand(citizen) is not { WeaponGunData: not null } weapon || citizen.Arms is not { } arms
            || request.WeaponCellIndex != citizen.State.EquipProto!.ActiveWeaponCellIndex || citizen.Vitals.IsDead)
            throw new RefusedException("The player isn't holding this weapon.");
        // The client sends the request after three quarters of the time that reloading takes.
        if (Universe.Now - arms.ReloadedAt < SecondsToReload(weapon) * Haste)
            throw new RefusedException("The weapon was reloaded too soon after the last time.");
        var loaded = Attribute(weapon, Loaded);
        var missing = (int)(Attribute(weapon, Capacity).CurrentValue - loaded.CurrentValue);
        if (IsEndless(weapon))
            loaded.CurrentValue += missing;
        else
        {
            var rounds = (int)Attribute(weapon, Round).CurrentValue;
            if ((missing = Math.Min(missing, citizen.Goods.Bag.CountOf(rounds))) <= 0)
                throw new RefusedException("The player has no more rounds of this kind.", Refusal.TooFewThings);
            var own = WeaponAt(citizen, request.WeaponCellIndex);
            Server.Features.Get<Ledger>().Change(citizen, goods =>
            {
                goods.Take(rounds, missing);
                goods.Note(arms.Cells[request.WeaponCellIndex].Number, own with { Loaded = own.Loaded + missing });
            });
        }
        arms.ReloadedAt = Universe.Now;
        citizen.TellSelf(update => update.EquipProto = citizen.State.EquipProto);
    }

    /// <summary>
    /// Fills the magazine of the gun in the player's hand if its rounds are endless, and otherwise puts as many into the player's bag.
    /// </summary>
    internal void AddRounds(Citizen citizen)
    {
        if (InHand(citizen) is not { WeaponGunData: not null } weapon || citizen.Arms is not { } arms)
            throw new RefusedException("The player has no gun in the hand.");
        var capacity = Attribute(weapon, Capacity).CurrentValue;
        if (!IsEndless(weapon))
        {
            if (!Server.Features.Get<Ledger>().Give(citizen,
                [new MailItem { Id = (uint)Attribute(weapon, Round).CurrentValue, Num = (uint)capacity }]))
                throw new RefusedException("The bag is full.", Refusal.BagFull);
            return;
        }
        Attribute(weapon, Loaded).CurrentValue = capacity;
        arms.HasFired = true;
        citizen.TellSelf(update => update.EquipProto = citizen.State.EquipProto);
    }

    /// <summary>
    /// Chooses another kind of rounds. The magazine is emptied, its rounds return to the bag, and the player has to reload.
    /// </summary>
    void ChooseRounds(Citizen citizen, AddItemCollectToCommonWheelReq request)
    {
        if (request.WheelCfgId != WeaponWheel.Rounds || request.SlotCfgId != WeaponWheel.RoundsSlot || citizen.Vitals.IsDead
            || citizen.Arms is not { } arms
            || InHand(citizen) is not { WeaponGunData: not null } weapon
            || Server.Tables.Gun.GetValueOrDefault(weapon.WeaponId) is not { } gun
            || !gun.bulletId.Contains(request.ItemId))
            throw new RefusedException("The weapon in the player's hand doesn't take these rounds.", Refusal.DoesntFit);
        var hand = citizen.State.EquipProto!.ActiveWeaponCellIndex;
        var own = WeaponAt(citizen, hand);
        if (own.Round == request.ItemId)
            return;
        if (KindOf(gun, request.ItemId) == ConfigEnum.BulletType.SpecialBullet && citizen.Goods.Bag.CountOf(request.ItemId) == 0)
            throw new RefusedException("The player has no rounds of this kind.", Refusal.TooFewThings);
        Server.Features.Get<Ledger>().Change(citizen, goods =>
        {
            if (!IsEndless(weapon) && own.Loaded is > 0 and var rest)
                goods.Add(own.Round, (int)rest);
            goods.Put(new Cell(arms.Cells[hand].Number, Weapon: own with { Round = request.ItemId, Loaded = 0 }));
        });
    }

    /// <summary>Returns the kind of rounds: the gun's own, which may be endless, or special ones from the bag.</summary>
    static ConfigEnum.BulletType KindOf(Gun gun, int round) =>
        round == gun.bulletId.FirstOrDefault() ? gun.bulletType : ConfigEnum.BulletType.SpecialBullet;

    static bool IsEndless(WeaponProto weapon) =>
        GunRules.IsEndless((ConfigEnum.BulletType)(int)Attribute(weapon, RoundKind).CurrentValue);

    static double SecondsToReload(WeaponProto weapon) => GunRules.ReloadTime(weapon.WeaponId,
        weapon.WeaponGunData?.EnhanceList.Find(static enhance => enhance.EnhanceType == (int)Property.ReloadTime)?.Percent ?? 0);
}
