using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Rules.Combat.WeaponAttributes;

namespace Veyra.Server.World;

/// Guns wear out a little with each shot. A worn-out one fires again when it has been paid for.
sealed partial class Weapons
{
    static bool IsWornOut(WeaponProto weapon) =>
        weapon.Attributes.Find(static attribute => attribute.Key == EnduranceLeft) is { CurrentValue: <= 0 };

    /// By one shot. His bag only hears of the last one.
    void Wear(Citizen citizen, WeaponProto weapon, Arms arms)
    {
        if (weapon.Attributes.Find(static attribute => attribute.Key == EnduranceLeft) is not { CurrentValue: > 0 } left)
            return;
        left.CurrentValue = Math.Max(left.CurrentValue - Server.Tables.Weapon[weapon.WeaponId].attackConsume, 0);
        if (left.CurrentValue > 0)
            return;
        Keep(citizen, arms);
        Server.Features.Get<Belongings>().Save(citizen);
        TellBag(citizen, arms.Cells[citizen.State.EquipProto!.ActiveWeaponCellIndex], new UserDataProto());
    }

    void Repair(Citizen citizen, RepairWeaponReq request)
    {
        if (citizen.Belongings.BackpackInfo!.BackCellList.Find(cell => cell.CellIndex == request.WeaponCellIndex) is not { ItemInfo.Weapon: { } weapon } cell
            || !IsWornOut(weapon))
            throw new RefusedException("There is nothing to mend.", Refusal.NothingToMend);
        var news = new UserDataProto();
        Server.Features.Get<Belongings>().Pay(citizen, [.. Server.Tables.Weapon[weapon.WeaponId].repairConsumeList
            .Select(id => Server.Tables.Cost.GetValueOrDefault(id)).OfType<Cost>()], news);
        Attribute(weapon, EnduranceLeft).CurrentValue = Attribute(weapon, Endurance).CurrentValue;
        // The belt has a copy, with which he shoots.
        if (Of(citizen)?.Cells.IndexOf(cell) is >= 0 and var place)
            citizen.State.EquipProto!.WeaponList[place].Weapon = weapon;
        Server.Features.Get<Belongings>().Save(citizen);
        TellBag(citizen, cell, news);
        citizen.Tell(update => update.EquipProto = citizen.State.EquipProto);
    }

    void TellBag(Citizen citizen, BackpackCellProto cell, UserDataProto news)
    {
        Server.Features.Get<Belongings>().Tell(citizen, cell, news);
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
    }
}
