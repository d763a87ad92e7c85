using Veyra.Protocol;

namespace Veyra.Server.World;

/// Tools out of the bag, each good for one vehicle. It is as new then.
sealed class Repairs(GameServer server) : Feature(server)
{
    /// How many of them everybody gets once.
    internal const int Welcome = 3;

    internal void Mend(Citizen citizen, ulong entity)
    {
        if (citizen.Seat != null || citizen.Vitals.IsDead)
            throw new RefusedException("He has no hand free.");
        var vehicle = Vehicles.Near(citizen, entity);
        if (vehicle.IsDead || vehicle.Vitals.IsWhole)
            throw new RefusedException("There is nothing to mend.");
        Server.Features.Get<Ledger>().Change(citizen, static goods => goods.Take(ItemNumbers.RepairTool));
        vehicle.Mend(Server.Tables.VehiclePart);
    }
}
