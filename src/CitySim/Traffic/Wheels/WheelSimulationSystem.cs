using CitySim.Core;
using Engine.Physics;

namespace CitySim.Traffic.Wheels;

/// Lets cars near the player rest on four springs: bodies lean outwards in bends, dip when they brake, and feel a kerb wheel by wheel.
[UpdateIn<TrafficFixedUpdateGroup>, After<TrafficSimpleMovementSystem>]
public sealed class WheelSimulationSystem : GameSystem
{
    /// Metres from the player's camera. Farther away one sees no difference.
    const float Near = 45;

    Query cars = null!;

    protected override void OnCreate()
    {
        Require<CullPointTag>();
        Require<Config<TrafficCarSettingsConfig>>();
        Require(cars = Query().All<TrafficTag, LocalTransform, TrafficMovementComponent>().Present<WheelSuspension>());
    }

    protected override void OnUpdate() => Parallel(cars, new WheelSimulationJob
    {
        Center = World.Read<LocalTransform>(World.EntityOf<CullPointTag>()).Position, Delta = Time.Delta,
        Near = World.Config<TrafficCarSettingsConfig>().EntityType == EntityType.PureEntityCustomPhysics ? Near : 0,
        Grounds = Layers.Find("Grounds") is var grounds and >= 0 ? 1 << grounds : 0,
    });

    struct WheelSimulationJob : IJob
    {
        /// Of all springs together, for each kilogram of the car.
        const float Stiffness = 77, Damping = 6;

        /// How far the mass lies from the middle, along the car and across it, in metres.
        const float AlongCar = 1.3f, AcrossCar = 0.65f;

        /// By how many metres, or by which share of a car's height, its mass lies above its springs. Cars of this city are soft.
        const float DipHeight = 1, LeanShare = 0.3f;

        /// Of a track, beside the middle.
        const float Side = 0.75f;

        /// No brake does more, in metres a second squared.
        const float Strongest = 9;

        /// A ground that differs more is none that wheels roll on.
        const float HighestStep = 0.3f;

        public Vector3 Center;
        public float Delta, Near;
        public int Grounds;

        public readonly void Execute(in Rows rows)
        {
            var transforms = rows.Read<LocalTransform>();
            var speeds = rows.Read<SpeedComponent>();
            var movements = rows.Read<TrafficMovementComponent>();
            var settings = rows.Read<TrafficSettingsComponent>();
            var bounds = rows.Read<BoundsComponent>();
            var suspensions = rows.Write<WheelSuspension>();
            foreach (var i in rows)
            {
                var isNear = Vector3.DistanceSquared(transforms[i].Position, Center) < Near * Near;
                var speed = movements[i].IsBackwards ? -speeds[i].Value : speeds[i].Value;
                if (isNear && rows.IsOn<WheelSuspension>(i))
                    Swing(ref suspensions[i], transforms[i], speed, movements[i].Turning, settings[i].Wheelbase / 2,
                        bounds[i].Extents.Y * 2);
                else if (isNear)
                    suspensions[i] = new WheelSuspension { LastSpeed = speed };
                rows.Switch<WheelSuspension>(i, isNear);
            }
        }

        readonly void Swing(ref WheelSuspension car, in LocalTransform place, float speed, float turning, float axle, float height)
        {
            (car.Before, car.GroundBefore) = (car.Lean, car.Ground);
            if (speed != 0 && Grounds != 0)
                car.Ground = new Vector4(GroundAt(place, -Side, axle), GroundAt(place, Side, axle), GroundAt(place, -Side, -axle),
                    GroundAt(place, Side, -axle));
            var gain = Math.Clamp((speed - car.LastSpeed) / Delta, -Strongest, Strongest);
            car.LastSpeed = speed;
            var push = new Vector3(-gain * DipHeight, 0, -speed * turning * height * LeanShare);
            for (var wheel = 0; wheel < 4; wheel++)
            {
                var lever = new Vector3(wheel < 2 ? -axle : axle, 1, wheel % 2 == 0 ? Side : -Side);
                var force = (Stiffness * (car.Ground[wheel] - Vector3.Dot(car.Lean, lever))
                    + Damping * ((car.Ground[wheel] - car.GroundBefore[wheel]) / Delta - Vector3.Dot(car.Speed, lever))) / 4;
                push += lever * force;
            }
            car.Speed += push / new Vector3(AlongCar * AlongCar, 1, AcrossCar * AcrossCar) * Delta;
            car.Lean += car.Speed * Delta;
        }

        readonly float GroundAt(in LocalTransform place, float side, float along)
        {
            var from = place.Position + Vector3.Transform(new Vector3(side, HighestStep, along), place.Rotation);
            return PhysicsWorld.Ray(from, -Vector3.UnitY, out var hit, HighestStep * 2, Grounds) ? HighestStep - hit.Distance : 0;
        }
    }
}
