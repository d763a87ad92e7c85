using CitySim.Core;

namespace CitySim.Traffic.Wheels;

/// <summary>Operates pedals and steering of cars on physical wheels, so that they reach the speed that the simulation wants.</summary>
[UpdateIn<PhysicsSimGroup>, After<TrafficBodySystem>]
public sealed class VehicleInputSystem : GameSystem
{
    /// <summary>Greatest change of a pedal's position per second.</summary>
    const float PedalSpeed = 4;

    /// <summary>Position of the brake pedal while the car stands.</summary>
    const float Holding = 0.3f;

    /// <summary>Speed in metres per second below which the car counts as standing.</summary>
    const float Standing = 0.3f;

    Query cars = null!;

    protected override void OnCreate()
    {
        Require<Config<TrafficCarSettingsConfig>>();
        Require(cars = Query().All<VehicleOutput, VehicleInput, VehicleEngine>());
    }

    protected override void OnUpdate()
    {
        var brakes = World.Config<TrafficCarSettingsConfig>().BrakePower;
        foreach (var rows in cars)
        {
            var transforms = rows.Read<LocalTransform>();
            var movements = rows.Read<TrafficMovementComponent>();
            var outputs = rows.Read<VehicleOutput>();
            var speeds = rows.Read<SpeedComponent>();
            var inputs = rows.Write<VehicleInput>();
            var engines = rows.Write<VehicleEngine>();
            foreach (var i in rows)
            {
                ref readonly var output = ref outputs[i];
                var gain = (speeds[i].Value - output.Speed) / Time.Delta;
                var force = VehicleEngine.ForceAt(output.Speed);
                var isFree = engines[i].Shift(MathF.Max(output.Speed, 0));
                var stands = speeds[i].Value == 0 && output.Speed < Standing;
                Press(ref inputs[i].Throttle, stands || isFree ? 0 : gain / force);
                Press(ref inputs[i].Brake, stands ? Holding : -gain / brakes);
                var mass = output.Chassis.Body.Mass;
                var direction = movements[i].IsBackwards ? -1 : 1;
                output.Chassis.Drive(inputs[i].Throttle * force * mass * direction,
                    inputs[i].Brake * brakes * mass, movements[i].SteeringAngle);
                Follow(output, transforms[i], movements[i]);
            }
        }
    }

    static void Press(ref float pedal, float wanted)
    {
        var step = PedalSpeed * Time.Delta;
        pedal += Math.Clamp(Math.Clamp(wanted, 0, 1) - pedal, -step, step);
    }

    /// <summary>If the simulation has moved the car in another way than by driving, moves the physical body by the same distance.</summary>
    static void Follow(in VehicleOutput output, in LocalTransform place, in TrafficMovementComponent movement)
    {
        var way = place.Position - output.Place.Position - movement.LinearVelocity * Time.Delta;
        if (way.LengthSquared() > 1e-8f)
            output.Chassis.Shift(way, place.Rotation * Quaternion.Conjugate(movement.CurrentCalculatedRotation));
    }
}
