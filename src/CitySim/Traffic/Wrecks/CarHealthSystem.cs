using System.Runtime.InteropServices;
using CitySim.Bridge;
using CitySim.Crowd.Fear;
using CitySim.Damage;
using CitySim.Police;
using CitySim.Traffic.Wheels;
using CitySim.Transit;
using Engine.Physics;

namespace CitySim.Traffic.Wrecks;

/// <summary>Lets badly damaged cars smoke, then burn and finally explode.</summary>
[UpdateIn<MainThreadInitGroup>(Place.Last), After<EntityDamageEventConsumerSystem>]
public sealed class CarHealthSystem : GameSystem
{
    /// <summary>Shares of a car's health below which it smokes lightly, smokes heavily and burns.</summary>
    static readonly float[] stages = [0.6f, 0.4f, 0.25f];

    /// <summary>Stage from which a car burns.</summary>
    const int Burning = 3;

    /// <summary>Health points that a burning car loses every <see cref="FirePause"/> seconds.</summary>
    const int FireDamage = 5;
    /// <summary>Seconds between two losses of health of a burning car.</summary>
    const double FirePause = 0.5;

    /// <summary>Upward impulse of an exploding car, in newton seconds per kilogram.</summary>
    const float InitialYForce = 4.4f;

    /// <summary>Forward impulse in newton seconds per kilogram.</summary>
    const float InitialForwardForce = 0.5f;

    /// <summary>Rotation in radians per second that the explosion adds.</summary>
    const float InitialAngularForce = 1.1f;

    /// <summary>Place of the upward impulse, in metres ahead of the centre of mass; negative is behind it.</summary>
    const float ApplyForceOffset = -0.5f;

    /// <summary>Distance in metres that people keep from a burning car.</summary>
    const float Scared = 10;

    /// <summary>Least number of seconds for which a wreck stays.</summary>
    const double Lies = 10;

    readonly List<(Entity Car, int Stage)> damaged = [];
    readonly List<Entity> gone = [];
    Query wrecks = null!;
    double burnsAt;

    /// <summary>The damaged cars with their stages, from 1 (light smoke) on.</summary>
    public ReadOnlySpan<(Entity Car, int Stage)> Damaged => CollectionsMarshal.AsSpan(damaged);

    protected override void OnCreate() => wrecks = Query().All<CarWreck>();

    protected override void OnUpdate()
    {
        var isHot = Time.Now >= burnsAt;
        if (isHot)
            burnsAt = Time.Now + FirePause;
        for (var i = damaged.Count - 1; i >= 0; i--)
        {
            var car = damaged[i].Car;
            if (!World.Exists(car))
                damaged.RemoveAt(i);
            else if (!World.IsOn<AliveTag>(car))
            {
                damaged.RemoveAt(i);
                BlowUp(car);
            }
            else
                damaged[i] = (car, Worsen(car, isHot));
        }
        foreach (var rows in wrecks)
            foreach (var i in rows)
                if (rows.Read<CarWreck>()[i] is var wreck && Time.Now - wreck.BurnsSince > Lies
                    && !PoolEntitySystem.IsSeen(wreck.Body.Transform.Position))
                    gone.Add(rows.Entities[i]);
        foreach (var wreck in gone)
        {
            World.Read<CarWreck>(wreck).Body.Object.DestroyNow();
            World.Destroy(wreck);
        }
        gone.Clear();
    }

    protected override void OnStartRunning() => SetThere(true);

    protected override void OnStopRunning() => SetThere(false);

    protected override void OnDestroy()
    {
        foreach (var rows in wrecks)
            foreach (var i in rows)
                rows.Read<CarWreck>()[i].Body.Object.Alive()?.DestroyNow();
    }

    void SetThere(bool isThere)
    {
        foreach (var rows in wrecks)
            foreach (var i in rows)
                if (rows.Read<CarWreck>()[i].Body.Object.Alive() is { } wreck)
                    wreck.IsActive = isThere;
    }

    /// <summary>Returns whether the car burns, so that nobody can get in.</summary>
    internal static bool IsOnFire(in HealthComponent health) => health.Value < health.MaxValue * stages[^1];

    internal void Watch(Entity car)
    {
        if (!damaged.Exists(known => known.Car == car))
            damaged.Add((car, 0));
    }

    int Worsen(Entity car, bool isHot)
    {
        var health = World.Read<HealthComponent>(car);
        var stage = 0;
        while (stage < stages.Length && health.Value < health.MaxValue * stages[stage])
            stage++;
        if (stage < Burning)
            return stage;
        // The driver runs away. Officers in a patrol car decide themselves when to get out.
        if (World.Has<TrafficTag>(car))
            World.System<PlayerEnterCarStatePresenter>().LetDriverOut(car);
        World.Switch<HasDriverTag>(car, false);
        if (!isHot)
            return stage;
        if (World.Has<CarCapacityComponent>(car))
            World.System<TrafficPublicIdleSystem>().LetFlee(car);
        World.System<AreaTriggerSystem>()
            .CreateScaryTrigger(World.Read<LocalTransform>(car).Position, World.Read<BoundsComponent>(car).Extents.Z + Scared);
        World.System<EntityDamageEventConsumerSystem>()
            .Add(new DamageHitData(car, FireDamage, default, default, 0, health.DamageDealerID));
        return stage;
    }

    /// <summary>Replaces a car by a wreck, and a train by one wreck per wagon.</summary>
    void BlowUp(Entity car)
    {
        // A driver who had no time to run is thrown out.
        if (World.System<ChaserController>().IsManned(car) ?? World.Has<TrafficTag>(car) && World.IsOn<HasDriverTag>(car))
            World.System<PlayerEnterCarStatePresenter>().ThrowDriverOut(car);
        if (World.Has<CarCapacityComponent>(car))
            World.System<TrafficPublicIdleSystem>().LetFlee(car, most: int.MaxValue,
                new HealthComponent(0) { ForceMultiplier = 1, DamageDealerID = World.Read<HealthComponent>(car).DamageDealerID });
        LeaveWreck(car);
        if (World.TryRead<Buffer<TrafficWagonElement>>(car, out var wagons))
            foreach (var wagon in wagons.Span)
                LeaveWreck(wagon.Entity);
        World.Destroy(car);
    }

    /// <summary>Creates a wreck that is thrown up at its rear and falls by physics.</summary>
    void LeaveWreck(Entity car)
    {
        var place = World.Read<LocalTransform>(car);
        var bounds = World.Read<BoundsComponent>(car);
        var kind = World.Read<CarModelComponent>(car).Value;
        var velocity = World.Read<TrafficMovementComponent>(car).LinearVelocity;
        var mass = CarChassis.MassOf(bounds.Extents * 2);
        var thing = new SceneObject("Wreck", active: false) { Layer = Math.Max(Layers.Find("NpcCar"), 0) };
        thing.Transform.SetPose(place.Position + new Vector3(0, 0.05f, 0), place.Rotation);
        var body = thing.Add<RigidBody>();
        (body.Mass, body.CenterOfMass) = (mass, new Vector3(0, 0.5f, 0));
        var box = thing.Add<BoxCollider>();
        (box.Center, box.Size) = (bounds.Center, bounds.Extents * 2);
        var marker = thing.Add<CarMarker>();
        (marker.Center, marker.Size) = (bounds.Center, bounds.Extents * 2);
        thing.IsActive = true;
        // The wreck takes the place of the car, so people beside it don't react to it as a new vehicle.
        marker.TakeNew();
        body.Velocity = velocity;
        body.AddImpulseAt(new Vector3(0, InitialYForce * mass, 0), body.WorldCenterOfMass + body.Forward * ApplyForceOffset);
        body.AddImpulse(body.Forward * (InitialForwardForce * mass));
        body.AngularVelocity += Vector3.Transform(new Vector3(0, 0, InitialAngularForce), place.Rotation);
        World.Add(World.Create(), new CarWreck(body, kind, Time.Now));
        World.System<AreaTriggerSystem>().CreateScaryTrigger(place.Position);
        MetrovaEvent.SendEvent(CityEvents.CarExplodes, place.Position);
    }
}
