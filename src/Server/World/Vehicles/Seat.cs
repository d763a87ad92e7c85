using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>A seat of a vehicle. Seat 0 is the driver's. It belongs to a role, so that a player who reconnects gets it back.</summary>
sealed class Seat(Vehicle vehicle, int index)
{
    internal Vehicle Vehicle => vehicle;

    internal int Index => index;

    /// <summary>Role that sits here or has the seat reserved; 0 if it is free.</summary>
    internal ulong Role { get; private set; }

    /// <summary>The player on the seat; null if it is free or only reserved.</summary>
    internal Citizen? Rider { get; private set; }

    /// <summary>The person of the city on the seat, whom a player can pull out.</summary>
    internal Npc? Person { get; private set; }

    internal bool IsTaken => Role != 0 || Person != null;

    /// <summary>Time since which the seat is reserved, in seconds on the server's clock.</summary>
    internal double KeptSince { get; private set; }

    internal void Take(Citizen citizen)
    {
        Role = citizen.Role.Id;
        Rider = citizen;
        citizen.Seat = this;
        citizen.Stand(vehicle.Place, vehicle.Turn);
        citizen.Tell(update => update.PersonStatus = new PersonStatusInfo
            { IsDriving = true, DriveVehicleId = vehicle.Entity, VehicleSeatIndex = (uint)index });
        vehicle.TellOfSeats();
    }

    internal void Take(Npc npc)
    {
        Person = npc;
        npc.Sit(this);
        vehicle.TellOfSeats();
    }

    internal void Free()
    {
        if (Person is { } npc)
        {
            Person = null;
            npc.GetOut(this);
        }
        if (Rider is { } citizen)
        {
            citizen.Seat = null;
            citizen.Tell(static update => update.PersonStatus = new PersonStatusInfo());
        }
        Role = 0;
        Rider = null;
        vehicle.TellOfSeats();
    }

    /// <summary>Reserves the seat for a player who is on the way.</summary>
    internal void Reserve(ulong role, double now)
    {
        (Role, KeptSince) = (role, now);
        vehicle.TellOfSeats();
    }

    internal void Keep(double now)
    {
        Rider!.Seat = null;
        Rider = null;
        KeptSince = now;
        vehicle.TellOfSeats();
    }
}
