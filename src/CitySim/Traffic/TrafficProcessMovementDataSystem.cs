/*
 * Turns each car's speed limit and steering point into velocity, heading and wheel angles for one
 * step. Execute first moves the speed towards its limit, then Steer uses the new speed to aim the
 * front wheels and derives the movement from them. Transforms are only read here;
 * TrafficSimpleMovementSystem applies the result later in the same group.
 */
using CitySim.Core;

namespace CitySim.Traffic;

/// <summary>
/// Calculates speed and heading of each car for one physics step. Cars turn only as their front wheels allow, never on the spot.
/// </summary>
[UpdateIn<TrafficFixedUpdateGroup>(Place.First)]
public sealed class TrafficProcessMovementDataSystem : GameSystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        Require<Config<TrafficCarSettingsConfig>>();
        Require(cars = Query().All<TrafficTag, LocalTransform, SpeedComponent, TrafficMovementComponent>());
    }

    protected override void OnUpdate() =>
        Parallel(cars, new TrafficMovementJob { Config = World.Config<TrafficCarSettingsConfig>(), Delta = Time.Delta });

    struct TrafficMovementJob : IJob
    {
        const float WheelRadius = 0.34f;

        public TrafficCarSettingsConfig Config;
        public float Delta;

        public readonly void Execute(in Rows rows)
        {
            var transforms = rows.Read<LocalTransform>();
            var paths = rows.Read<TrafficPathComponent>();
            var settings = rows.Read<TrafficSettingsComponent>();
            var speeds = rows.Write<SpeedComponent>();
            var movements = rows.Write<TrafficMovementComponent>();
            foreach (var i in rows)
            {
                ref var speed = ref speeds[i];
                // Neither branch overshoots the limit: at 10 m/s with limit 8, braking 4 and a
                // step of 0.02 s, the speed becomes 9.92.
                speed.Value = speed.Value < speed.CurrentLimit
                    ? MathF.Min(speed.CurrentLimit, speed.Value + settings[i].Acceleration * Delta)
                    : MathF.Max(speed.CurrentLimit, speed.Value - speed.Braking * Delta);
                Steer(ref movements[i], transforms[i], paths[i].DestinationWayPoint, settings[i].Wheelbase, speed.Value);
            }
        }

        readonly void Steer(ref TrafficMovementComponent movement, in LocalTransform transform,
            Vector3 target, float wheelbase, float speed)
        {
            var sign = movement.IsBackwards ? -1 : 1;
            var forward = Vector3.Transform(Vector3.UnitZ, transform.Rotation);
            var way = target - transform.Position;
            var distance = MathF.Sqrt(way.X * way.X + way.Z * way.Z);
            // Steers along the circle through the target, as the middle between the axles drives it.
            if (distance > 0.3f)
            {
                // A target behind the car needs the greatest steering angle.
                var mustTurn = sign * Vector3.Dot(forward, way) < 0;
                var aside = sign * (forward.Z * way.X - forward.X * way.Z) / distance;
                // The Asin argument is half the wheelbase over the circle's radius. Doubling the
                // tangent converts that drift angle to the wheel angle: aside 0.5, wheelbase 3 and
                // distance 10 give 0.15, then about 0.29 rad.
                var steering = sign * MathF.Atan(2 * MathF.Tan(MathF.Asin(mustTurn ? MathF.CopySign(0.9f, aside)
                    : Math.Clamp(aside * wheelbase / distance, -0.9f, 0.9f))));
                // Closes 20 % of the difference in a step of 0.02 s; the cap of 1 prevents
                // overshoot in steps above 0.1 s.
                movement.SteeringAngle += (Math.Clamp(steering, -Config.MaxSteerAngle, Config.MaxSteerAngle) - movement.SteeringAngle)
                    * MathF.Min(1, 10 * Delta);
            }
            var drift = MathF.Atan(MathF.Tan(movement.SteeringAngle) / 2);
            // Speed is negative in reverse from here on, so wheels turned right swing the nose
            // left and the tail right.
            speed *= sign;
            movement.Turning = 2 * speed * MathF.Sin(drift) / wheelbase;
            var heading = MathF.Atan2(forward.X, forward.Z) + movement.Turning * Delta;
            movement.CurrentCalculatedRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, heading);
            var (sin, cos) = MathF.SinCos(heading + drift);
            // The middle of the car moves along heading plus drift, not where the nose points. The
            // signs cancel in the height, so a reversing car also climbs towards its target.
            movement.LinearVelocity = new Vector3(sin, distance > 0.3f ? sign * way.Y / distance : 0, cos) * speed;
            movement.Rolled = (movement.Rolled + speed * Delta / WheelRadius) % MathF.Tau;
        }
    }
}
