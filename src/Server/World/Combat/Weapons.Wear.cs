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
        var hand = citizen.State.EquipProto!.ActiveWeaponCellIndex;
        if (left.CurrentValue == 0)
            Server.Features.Get<Ledger>().Change(citizen,
                goods => goods.Put(new Cell(arms.Cells[hand].Number, Weapon: WeaponAt(citizen, hand))));
    }

    void Repair(Citizen citizen, RepairWeaponReq request)
    {
        var place = Of(citizen)?.Cells.FindIndex(cell => cell.Number == request.WeaponCellIndex) ?? None;
        if (place < 0 || !IsWornOut(citizen.State.EquipProto!.WeaponList[place].Weapon!))
            throw new RefusedException("There is nothing to mend.", Refusal.NothingToMend);
        var weapon = WeaponAt(citizen, place);
        Server.Features.Get<Ledger>().Change(citizen, goods =>
        {
            goods.Pay([.. Server.Tables.Weapon[weapon.Kind].repairConsumeList.Select(Server.Tables.Cost.GetValueOrDefault).OfType<Cost>()]);
            goods.Put(new Cell(request.WeaponCellIndex, Weapon: weapon with { Endurance = null }));
        });
    }
}
