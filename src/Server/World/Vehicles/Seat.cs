using Veyra.Protocol;

namespace Veyra.Server.World;

/// One of a vehicle's. Seat 0 drives. It belongs to a role, so that who lost his connection finds it kept.
sealed class Seat(Vehicle vehicle, int index)
{
    internal Vehicle Vehicle => vehicle;

    internal int Index => index;

    /// 0 while it is free.
    internal ulong Role { get; private set; }

    /// Null while it is free, or kept for somebody.
    internal Citizen? Rider { get; private set; }

    /// Somebody of the city, who gives way to whoever pulls him out.
    internal Npc? Person { get; private set; }

    internal bool IsTaken => Role != 0 || Person != null;

    /// In seconds of the server's clock.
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

    /// For somebody who hasn't come yet.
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
