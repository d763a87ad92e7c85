/*
 * Keeps a gun's remaining endurance as an attribute of the weapon on the belt. Fire tests
 * IsWornOut before each round and calls Wear after it. Repair accepts only worn-out weapons, takes
 * the cost and resets the endurance in the bag.
 */
using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Rules.Combat.WeaponAttributes;

namespace Veyra.Server.World;

/// <summary>Wears guns out a little with each shot. A worn-out gun can't fire until it has been repaired.</summary>
sealed partial class Weapons
{
    /// <summary>
    /// False without the attribute, which Refresh leaves out if the table's maxDurability is 0.
    /// </summary>
    static bool IsWornOut(WeaponProto weapon) =>
        weapon.Attributes.Find(static attribute => attribute.Key == EnduranceLeft) is { CurrentValue: <= 0 };

    /// <summary>Counts one shot. The bag is updated only when the weapon has worn out.</summary>
    void Wear(Citizen citizen, WeaponProto weapon, Arms arms)
    {
        if (weapon.Attributes.Find(static attribute => attribute.Key == EnduranceLeft) is not { CurrentValue: > 0 } left)
            return;
        // Stopping at 0 makes the test below exact: 2 left minus 3 gives 0, not -1.
        left.CurrentValue = Math.Max(left.CurrentValue - Server.Tables.Weapon[weapon.WeaponId].attackConsume, 0);
        var hand = citizen.State.EquipProto!.ActiveWeaponCellIndex;
        // Happens once per wearing out, as later calls return above; Note stores smaller losses.
        if (left.CurrentValue == 0)
            Server.Features.Get<Ledger>().Change(citizen,
                goods => goods.Put(new Cell(arms.Cells[hand].Number, Weapon: WeaponAt(citizen, hand))));
    }

    void Repair(Citizen citizen, RepairWeaponReq request)
    {
        // Here the request holds the number of a bag cell, not a place on the belt as in Reload.
        var place = citizen.Arms?.Cells.FindIndex(cell => cell.Number == request.WeaponCellIndex) ?? None;
        if (place < 0 || !IsWornOut(citizen.State.EquipProto!.WeaponList[place].Weapon!))
            throw new RefusedException("This weapon doesn't need a repair.", Refusal.NothingToMend);
        var weapon = WeaponAt(citizen, place);
        Server.Features.Get<Ledger>().Change(citizen, goods =>
        {
            goods.Pay([.. Server.Tables.Weapon[weapon.Kind].repairConsumeList.Select(Server.Tables.Cost.GetValueOrDefault).OfType<Cost>()]);
            // With null, Write adds no endurance and Refresh fills in the table's maximum.
            goods.Put(new Cell(request.WeaponCellIndex, Weapon: weapon with { Endurance = null }));
        });
    }
}
