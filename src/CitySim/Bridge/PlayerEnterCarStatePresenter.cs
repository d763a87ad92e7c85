using CitySim.Crowd;
using CitySim.Crowd.Fear;
using CitySim.Damage;
using CitySim.Police;
using CitySim.Roads;
using CitySim.Traffic;

namespace CitySim.Bridge;

/// <summary>
/// Lets the player take a car of the traffic: offers the nearest one, holds it until the game has created a vehicle in its place, and then
/// removes it. If that fails, the car drives on.
/// </summary>
[UpdateIn<FrameEndGroup>, After<PlayerGetAvailableCarForEnterSystem>]
public sealed class PlayerEnterCarStatePresenter : GameSystem
{
    /// <summary>Seconds in which the game has to create the vehicle.</summary>
    const double LongestWait = 10;

    /// <summary>Distance in metres from the side of a car to a driver who gets out.</summary>
    const float BesideDoor = 0.5f;

    /// <summary>Distance in metres around the car within which people run away.</summary>
    const float Scared = 4;

    Entity offered, wanted;
    double end;

    /// <summary>Position of the car that is offered to the player, or null.</summary>
    public Vector3? PlaceOfOffer => World.Exists(offered) ? World.Read<LocalTransform>(offered).Position : null;

    /// <summary>Removes a car, because a vehicle of the game now stands in its place.</summary>
    internal void TakeAway(Entity car)
    {
        if (car == wanted)
            LetDriverOut(car);
        World.Destroy(car);
    }

    /// <summary>Lets the driver get out and run away. A police officer pursues the player instead.</summary>
    internal void LetDriverOut(Entity car)
    {
        if (!World.IsOn<HasDriverTag>(car) || World.CountOf<PavementsReference>() == 0)
            return;
        var place = World.Read<LocalTransform>(car);
        if (World.Read<TrafficTypeComponent>(car).TrafficGroup == TrafficGroupType.Police && World.CountOf<Config<CrowdCatalogue>>() > 0)
        {
            World.System<ChaserOfficerSystem>().LeaveBehind(car);
            return;
        }
        LetOut(car, null);
        World.System<AreaTriggerSystem>().CreateScaryTrigger(place.Position, Scared);
    }

    /// <summary>Throws the dead driver out of a car that has exploded.</summary>
    internal void ThrowDriverOut(Entity car)
    {
        if (World.CountOf<PavementsReference>() == 0)
            return;
        var left = Vector3.Transform(-Vector3.UnitX, World.Read<LocalTransform>(car).Rotation);
        LetOut(car, new HealthComponent(0)
            { HitDirection = left, ForceMultiplier = 1, DamageDealerID = World.Read<HealthComponent>(car).DamageDealerID });
    }

    void LetOut(Entity car, HealthComponent? health)
    {
        var place = World.Read<LocalTransform>(car);
        var door = place.Position
            - Vector3.Transform(new Vector3(World.Read<BoundsComponent>(car).Extents.X + BesideDoor, 0, 0), place.Rotation);
        var isOfficer = World.Read<TrafficTypeComponent>(car).TrafficGroup == TrafficGroupType.Police;
        World.System<PedestrianSpawnerSystem>().LetOut(World.Single<PavementsReference>().Value.Graph.Nearest(door), door,
            looks: World.Config<CrowdCatalogue>().DriverOf(car, isOfficer), health: health);
    }

    protected override void OnCreate() => Require<PlayerNpcComponent>();

    protected override void OnStartRunning()
    {
        MetrovaEvent.Subscribe(CityEvents.PlayerEnterCar, Give);
        MetrovaEvent.Subscribe(CityEvents.PlayerInCar, TakeAway);
        MetrovaEvent.Subscribe(CityEvents.PlayerLeaveCar, Reset);
    }

    protected override void OnStopRunning()
    {
        MetrovaEvent.Unsubscribe(CityEvents.PlayerEnterCar, Give);
        MetrovaEvent.Unsubscribe(CityEvents.PlayerInCar, TakeAway);
        MetrovaEvent.Unsubscribe(CityEvents.PlayerLeaveCar, Reset);
        Reset();
    }

    protected override void OnUpdate()
    {
        if (World.Exists(wanted) && Time.Now < end)
            return;
        Release();
        var available = World.Single<PlayerNpcComponent>().AvailableCar;
        if (available == offered)
            return;
        offered = available;
        MetrovaEvent.SendEvent(available.IsNone ? CityEvents.PlayerOutOfCar : CityEvents.PlayerCloseToCar);
    }

    void Give(CityEvents.TakenCar take)
    {
        if (!wanted.IsNone || !World.Exists(offered))
            return;
        wanted = offered;
        end = Time.Now + LongestWait;
        World.Write<TrafficStateComponent>(wanted).TrafficIdleState |= TrafficIdleState.UserCreated;
        var place = World.Read<LocalTransform>(wanted);
        var paint = World.Read<CarModelComponent>(wanted).Paint;
        var color = new Vector3(paint.R, paint.G, paint.B);
        take(World.Read<CarConfigIdComponent>(wanted).Value, place.Position, Angles.FromRotation(place.Rotation), [(color, color)]);
    }

    void TakeAway()
    {
        if (World.Exists(wanted))
            TakeAway(wanted);
        wanted = Entity.None;
    }

    /// <summary>Withdraws the offer, because the player has left the car or the system stops.</summary>
    void Reset()
    {
        Release();
        if (!offered.IsNone)
            MetrovaEvent.SendEvent(CityEvents.PlayerOutOfCar);
        offered = Entity.None;
    }

    void Release()
    {
        if (World.Exists(wanted))
            World.Write<TrafficStateComponent>(wanted).TrafficIdleState &= ~TrafficIdleState.UserCreated;
        wanted = Entity.None;
    }
}
