using CitySim.Core;
using CitySim.Traffic.Collisions;
using CitySim.Traffic.Wheels;
using Engine.Physics;

namespace CitySim.Traffic;

/// <summary>Gives cars near the player a solid body, and lets them roll on wheels where the road below them is solid.</summary>
[UpdateIn<PhysicsSimGroup>]
public sealed class TrafficBodySystem : BodySystem
{
    /// <summary>Height in metres of the collider above the road, so that cars can drive over kerbs.</summary>
    const float Clearance = 0.28f;

    /// <summary>Distance in metres below its path at which a car has fallen off the road.</summary>
    const float Fallen = 3;

    /// <summary>Vertical part of the car's up vector, from -1 to 1, below which it can't get back onto its wheels.</summary>
    const float Upright = 0.3f;

    const string Layer = "NpcCar";

    /// <summary>Layers that a car's collider passes through: people step aside or are knocked down, but never stop a car.</summary>
    static readonly string[] passes = ["Player", "Ped", "Npc", "PlayerBones"];

    /// <summary>
    /// Creates the game's model for a car that is a scene object, with its origin on the ground. If null, the car is drawn like all others.
    /// </summary>
    public Func<CarKind, SceneObject>? MakeShape { get; set; }

    /// <summary>Mask of the layers whose colliders can stop a car.</summary>
    internal static int Solid => Layers.CollidingWith(Math.Max(Layers.Find(Layer), 0)) & ~CityBody.MaskOf(passes);

    protected override float Near => AreObjects ? float.PositiveInfinity : 42;

    bool AreObjects => World.Config<TrafficCarSettingsConfig>().EntityType == EntityType.HybridEntityMonoPhysics;

    protected override void OnCreate()
    {
        base.OnCreate();
        Require<Config<TrafficCarSettingsConfig>>();
    }

    protected override Query FindOwners() => Query().All<TrafficTag, LocalTransform>();

    protected override int KindOf(Entity owner) => World.Read<CarModelComponent>(owner).Value;

    protected override CityBody Make(Entity owner, int kind)
    {
        var body = CityBody.Make(Layer, kind, passes);
        var bounds = World.Read<BoundsComponent>(owner);
        var box = body.Object.Add<BoxCollider>();
        box.Center = bounds.Center + new Vector3(0, Clearance / 2, 0);
        box.Size = bounds.Extents * 2 - new Vector3(0, Clearance, 0);
        body.Object.Add<CarContacts>();
        if (World.Has<VehicleOutput>(owner))
            CarChassis.Add(body, World.Read<TrafficTemplate>(owner).Kind);
        if (AreObjects)
            MakeShape?.Invoke(World.Read<TrafficTemplate>(owner).Kind).Transform.SetParent(body.Transform, false);
        return body;
    }

    protected override void Move(CityBody body)
    {
        if (body.Get<CarChassis>() is not { } chassis || !IsRolling(body.Owner, chassis))
            base.Move(body);
        else if (chassis.Body.Up.Y < Upright)
            GiveUp(body.Owner, chassis.Body.Position);
    }

    /// <summary>Returns whether the car rolls on its wheels. Releases it onto them as soon as it can stand on the road.</summary>
    bool IsRolling(Entity car, CarChassis chassis)
    {
        var mayRoll = World.IsOn<InViewOfCameraTag>(car)
            && World.Config<TrafficCarSettingsConfig>().EntityType != EntityType.PureEntitySimplePhysics;
        if (World.IsOn<VehicleOutput>(car))
        {
            if (mayRoll && chassis.Body.Position.Y > World.Read<TrafficPathComponent>(car).DestinationWayPoint.Y - Fallen)
                return true;
            Hold(car, chassis);
            return false;
        }
        var place = World.Read<PreviousTransform>(car);
        if (!mayRoll || !chassis.IsReadyAt(place.Position))
            return false;
        var movement = World.Read<TrafficMovementComponent>(car);
        var speed = World.Read<SpeedComponent>(car).Value;
        chassis.Release(movement.LinearVelocity, movement.Turning);
        World.Write<VehicleOutput>(car) = new VehicleOutput
            { Chassis = chassis, Speed = speed, Place = new LocalTransform(place.Position, place.Rotation) };
        World.Write<VehicleEngine>(car) = VehicleEngine.At(speed);
        World.Switch<VehicleOutput>(car, true);
        return true;
    }

    /// <summary>Takes the driver out of a car that lies on its roof. The wreck is removed when nobody sees it.</summary>
    void GiveUp(Entity car, Vector3 place)
    {
        World.Switch<HasDriverTag>(car, false);
        if (!PoolEntitySystem.IsSeen(place))
            World.Switch<PooledEventTag>(car, true);
    }

    protected override void Release(CityBody body)
    {
        if (body.Get<CarChassis>() is { } chassis)
            Hold(body.Owner, chassis);
        base.Release(body);
    }

    void Hold(Entity car, CarChassis chassis)
    {
        chassis.Hold();
        if (World.Exists(car))
            World.Switch<VehicleOutput>(car, false);
    }
}
