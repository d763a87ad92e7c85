using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// The way into garages and out of them. In that of a home stands what its owner keeps there; he drives in, and out again.
partial class Garages
{
    /// Counts what is bought, sold, mended, brought or parked: whatever may stand elsewhere now.
    int changes = 1;

    internal void Arrange() => changes++;

    /// What of the owner's stands in no other place, as long as somebody may look at it.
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

    /// Into the first garage, which has no inside: all who sat in it stand before the door.
    void Park(Citizen citizen, VehicleEnterParkingNtf request)
    {
        if (citizen.Seat?.Vehicle.Entity != request.VehicleEntity)
            return;
        var (house, riders) = PutAway(citizen, (int)request.ParkingEntity);
        foreach (var rider in riders)
            rider.Session.Push(SceneCmd.TeleportToPointNtf, rider.Scene.Teleport(rider, house.exitPosition, house.exitObjRotation));
    }

    /// Into that of a home. Whoever rides along comes in, too.
    void DriveIn(Citizen citizen, DriveToPossessionReq request)
    {
        if (Server.Tables.House.GetValueOrDefault(request.PossessionCfgId) is not { subSceneId: > 0 })
            throw new RefusedException("There is nothing to drive into.", Refusal.NotOffered);
        var (house, riders) = PutAway(citizen, request.PossessionCfgId);
        foreach (var rider in riders)
            Server.Features.Get<Homes>().LeadIntoGarage(rider, new SceneKey(house.subSceneId, citizen.Role.Id, house.id));
    }

    /// Its driver leaves his vehicle in a free space of that garage of his.
    (House House, Citizen[] Riders) PutAway(Citizen citizen, int number)
    {
        if (citizen.Seat is not { Index: 0, Vehicle: var vehicle } || standing.Values.FirstOrDefault(one => one.Vehicle == vehicle && one.Role == citizen.Role.Id) is not { } one)
            throw new RefusedException("It isn't his.", Refusal.OthersThing);
        if (vehicle.Scene is not City || vehicle.Speed.Length() > Slow || vehicle.IsBurning || !Server.Tables.House.TryGetValue(number, out var house)
            || Vector3.Distance(house.coordinate, vehicle.Place) > AtDoor)
            throw new RefusedException("He isn't at the door.", Refusal.NotOffered);
        var riders = vehicle.Seats.Select(static seat => seat.Rider).OfType<Citizen>().ToArray();
        Array.ForEach(riders, Server.Features.Get<Runs>().CheckIsFree);
        if (SpotsOf(house.id).Count == 0 || house.id != EverybodysHouse && citizen.Goods.HomeIn(house.id) == null)
            throw new RefusedException("That garage isn't his.", Refusal.OthersThing);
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

    /// From the garage of a home to the kerb before it. He stays at the wheel, and whoever rides along on his seat.
    internal void DriveOut(Citizen citizen, uint number)
    {
        if (citizen.Seat is not { Index: 0, Vehicle: var vehicle } || standing.GetValueOrDefault(number) is not { } one || one.Vehicle != vehicle
            || one.Role != citizen.Role.Id)
            throw new RefusedException("It isn't his.", Refusal.OthersThing);
        var kerb = FindKerb(Server.Tables.House[citizen.Scene.Key.Which].exitPosition) ?? throw new RefusedException("No kerb near the door is free.", Refusal.NoKerb);
        Note(one);
        var seats = vehicle.Seats.Where(static seat => seat.Rider != null).Select(static seat => (seat.Index, Rider: seat.Rider!)).ToArray();
        vehicle.Scene!.Entities.Remove(vehicle);
        var outside = Put(one.Role, Find(citizen, number), Universe.City, kerb.Place, kerb.Turn);
        foreach (var (index, rider) in seats)
        {
            Server.Features.Get<Vehicles>().Reserve(outside.Seats[index], rider.Role.Id);
            Server.Features.Get<Scenes>().Send(rider.Role.AccountId, Universe.City);
        }
    }
}
