using CitySim.Crowd;
using CitySim.Crowd.Fear;
using CitySim.Damage;
using CitySim.Police;
using CitySim.Roads;
using CitySim.Traffic;

namespace CitySim.Bridge;

/// Gives the player a car of the traffic: offers the nearest, holds the one that he wants until the game has a vehicle in its place,
/// and takes it away then. When nothing comes of it, the car drives on.
[UpdateIn<FrameEndGroup>, After<PlayerGetAvailableCarForEnterSystem>]
public sealed class PlayerEnterCarStatePresenter : GameSystem
{
    /// Seconds in which the game has to answer.
    const double LongestWait = 10;

    /// Metres from the side of a car to who gets out, and round it within which people run away.
    const float BesideDoor = 0.5f, Scared = 4;

    Entity offered, wanted;
    double end;

    /// The car beside the player that he could have.
    public Vector3? PlaceOfOffer => World.Exists(offered) ? World.Read<LocalTransform>(offered).Position : null;

    /// Its vehicle is there.
    internal void TakeAway(Entity car)
    {
        if (car == wanted)
            LetDriverOut(car);
        World.Destroy(car);
    }

    /// Whoever drove it runs; a policeman runs after him.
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

    /// Dead, by the hand of whoever has destroyed his car.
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

    /// He got nothing, or has got off.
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
