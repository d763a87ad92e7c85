using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Lets players repair a vehicle with a repair tool from the bag. Each tool can be used once.</summary>
sealed class Repairs(GameServer server) : Feature(server)
{
    /// <summary>Number of repair tools that every player gets once.</summary>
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
