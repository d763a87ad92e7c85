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

    protected override float Near => 28;

    protected override Query FindOwners() => Query().All<TrafficTag, LocalTransform, InViewOfCameraTag>();

    protected override int KindOf(Entity owner) => World.Read<CarModelComponent>(owner).Value;

    protected override CityBody Make(Entity owner, int kind)
    {
        var body = CityBody.Make("NpcCar", kind);
        var bounds = World.Read<BoundsComponent>(owner);
        var box = body.Object.Add<BoxCollider>();
        box.Center = bounds.Center + new Vector3(0, Clearance / 2, 0);
        box.Size = bounds.Extents * 2 - new Vector3(0, Clearance, 0);
        body.Object.Add<CarContacts>();
        if (World.Has<VehicleOutput>(owner))
            CarChassis.Add(body, World.Read<TrafficTemplate>(owner).Kind);
        return body;
    }

    protected override void Move(CityBody body)
    {
        if (body.Get<CarChassis>() is not { } chassis)
        {
            base.Move(body);
            return;
        }
        var car = body.Owner;
        var isRolling = World.IsOn<VehicleOutput>(car);
        if (isRolling && chassis.Body.Position.Y < World.Read<TrafficPathComponent>(car).DestinationWayPoint.Y - Fallen)
            Hold(car, chassis);
        else if (!isRolling && World.Config<TrafficCarSettingsConfig>().EntityType == EntityType.PureEntityCustomPhysics
            && World.Read<PreviousTransform>(car) is var before && chassis.IsReadyAt(before.Position))
        {
            var movement = World.Read<TrafficMovementComponent>(car);
            chassis.Release(movement.LinearVelocity, movement.Turning);
            World.Write<VehicleOutput>(car) = new VehicleOutput
            {
                Chassis = chassis, Speed = World.Read<SpeedComponent>(car).Value, Place = new LocalTransform(before.Position, before.Rotation),
            };
            World.Switch<VehicleOutput>(car, true);
        }
        if (!World.IsOn<VehicleOutput>(car))
            base.Move(body);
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
