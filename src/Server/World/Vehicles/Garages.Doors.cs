using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Lets players drive into garages and out of them. The garage of a home shows the vehicles that its owner keeps there.</summary>
partial class Garages
{
    /// <summary>Counts changes of vehicles and their places, so that visited garages know when to update.</summary>
    int changes = 1;

    internal void Arrange() => changes++;

    /// <summary>Puts the owner's vehicles into the garage of a visited home, unless they stand somewhere else.</summary>
    internal override void Tick(Scene scene)
    {
        if (scene is not Home home || home.Arranged == changes)
            return;
        home.Arranged = changes;
        var (role, house) = (home.Key.Owner, home.Key.Which);
        foreach (var own in Ledger.Find(role)?.Vehicles ?? [])
            if (own.House == house && !own.IsWreck && !standing.ContainsKey(own.Number)
                && Server.Tables.GarageSpot.TryGetValue(own.Spot, out var place) && Server.Tables.VehicleBase.ContainsKey(own.Kind))
                Put(role, own, home, place.position, place.rotation.Y);
    }

    void Forget(StandingVehicle one)
    {
        standing.Remove(one.Number);
        Arrange();
    }

    /// <summary>Parks a vehicle in the public garage, which has no inside: everybody in it is put in front of the door.</summary>
    void Park(Citizen citizen, VehicleEnterParkingNtf request)
    {
        if (citizen.Seat?.Vehicle.Entity != request.VehicleEntity)
            return;
        var (house, riders) = PutAway(citizen, (int)request.ParkingEntity);
        foreach (var rider in riders)
            rider.Session.Push(SceneCmd.TeleportToPointNtf, rider.Scene.Teleport(rider, house.exitPosition, house.exitObjRotation));
    }

    /// <summary>Parks a vehicle in the garage of a home, and takes its passengers inside too.</summary>
    void DriveIn(Citizen citizen, DriveToPossessionReq request)
    {
        if (Server.Tables.House.GetValueOrDefault(request.PossessionCfgId) is not { subSceneId: > 0 })
            throw new RefusedException("This home has no garage to drive into.", Refusal.NotOffered);
        var (house, riders) = PutAway(citizen, request.PossessionCfgId);
        foreach (var rider in riders)
            Server.Features.Get<Homes>().LeadIntoGarage(rider, new SceneKey(house.subSceneId, citizen.Role.Id, house.id));
    }

    /// <summary>Puts the driver's own vehicle into a free space of one of the driver's garages.</summary>
    (House House, Citizen[] Riders) PutAway(Citizen citizen, int number)
    {
        if (citizen.Seat is not { Index: 0, Vehicle: var vehicle }
            || standing.Values.FirstOrDefault(one => one.Vehicle == vehicle && one.Role == citizen.Role.Id) is not { } one)
            throw new RefusedException("The player isn't driving a vehicle of their own.", Refusal.OthersThing);
        if (vehicle.Scene is not City || vehicle.Speed.Length() > Slow || vehicle.IsBurning
            || !Server.Tables.House.TryGetValue(number, out var house)
            || Vector3.Distance(house.coordinate, vehicle.Place) > AtDoor)
            throw new RefusedException("The vehicle isn't at the door of a garage.", Refusal.NotOffered);
        var riders = vehicle.Seats.Select(static seat => seat.Rider).OfType<Citizen>().ToArray();
        Array.ForEach(riders, Server.Features.Get<Runs>().CheckIsFree);
        if (SpotsOf(house.id).Count == 0 || house.id != EverybodysHouse && citizen.Goods.HomeIn(house.id) == null)
            throw new RefusedException("The player can't use this garage.", Refusal.OthersThing);
        if (Find(citizen, one.Number).House != house.id)
        {
            if (FreeSpots(citizen.Goods, house.id) is not [var free, ..])
                throw new RefusedException("The garage is full.", Refusal.GarageFull);
            Ledger.Change(citizen.Role.Id, goods => goods.Change(one.Number, own => own with { House = house.id, Spot = free }));
        }
        Note(one);
        vehicle.Scene!.Entities.Remove(vehicle);
        Forget(one);
        return (house, riders);
    }

    /// <summary>Moves a vehicle from the garage of a home to a kerb in front of it, together with everybody in it.</summary>
    internal void DriveOut(Citizen citizen, uint number)
    {
        if (citizen.Seat is not { Index: 0, Vehicle: var vehicle }
            || standing.GetValueOrDefault(number) is not { } one || one.Vehicle != vehicle
            || one.Role != citizen.Role.Id)
            throw new RefusedException("The player isn't driving a vehicle of their own.", Refusal.OthersThing);
        var kerb = FindKerb(Server.Tables.House[citizen.Scene.Key.Which].exitPosition)
            ?? throw new RefusedException("There is no free kerb near the door.", Refusal.NoKerb);
        Note(one);
        var seats = vehicle.Seats.Where(static seat => seat.Rider != null)
            .Select(static seat => (seat.Index, Rider: seat.Rider!)).ToArray();
        vehicle.Scene!.Entities.Remove(vehicle);
        var outside = Put(one.Role, Find(citizen, number), Universe.City, kerb.Place, kerb.Turn);
        foreach (var (index, rider) in seats)
        {
            Server.Features.Get<Vehicles>().Reserve(outside.Seats[index], rider.Role.Id);
            Server.Features.Get<Scenes>().Send(rider.Role.AccountId, Universe.City);
        }
    }
}
