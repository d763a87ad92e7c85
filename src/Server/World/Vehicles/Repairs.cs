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
            throw new RefusedException("The player can't repair a vehicle while seated or dead.");
        var vehicle = Vehicles.Near(citizen, entity);
        if (vehicle.IsDead || vehicle.Vitals.IsWhole)
            throw new RefusedException("The vehicle is a wreck or isn't damaged.");
        Server.Features.Get<Ledger>().Change(citizen, static goods => goods.Take(ItemNumbers.RepairTool));
        vehicle.Mend(Server.Tables.VehiclePart);
    }
}
