using CitySim.Core;
using CitySim.Traffic.Collisions;
using CitySim.Traffic.Wheels;
using Engine.Physics;

namespace CitySim.Traffic;

/// Makes cars near the player solid, and puts them on their wheels where there is a road below them.
[UpdateIn<PhysicsSimGroup>]
public sealed class TrafficBodySystem : BodySystem
{
    /// Kerbs are lower than this, so a car drives over them.
    const float Clearance = 0.28f;

    /// Metres below its way at which a car has lost the ground.
    const float Fallen = 3;

    /// Height of the direction that is up for a car, of 1, below which it won't come back onto its wheels.
    const float Upright = 0.3f;

    const string Layer = "NpcCar";

    /// People step aside for a car; they don't stop it as a post would.
    static readonly string[] passes = ["Player", "Ped", "Npc", "PlayerBones"];

    /// What the game shows for a car that is a scene object, with its origin on the ground. Without it, cars are drawn as all others.
    public Func<CarKind, SceneObject>? MakeShape { get; set; }

    /// The layers of all that can stop a car.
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

    /// Puts it on its wheels as soon as it can stand on them.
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

    /// Nobody drives on who lies on his roof. The wreck goes when nobody looks.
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
