using CitySim.Core;

namespace CitySim.Traffic.Wheels;

/// <summary>Copies place and speed of cars on physical wheels back to the simulation.</summary>
[UpdateIn<TrafficFixedUpdateGroup>(Place.First), Before<TrafficProcessMovementDataSystem>]
public sealed class VehicleOutputSystem : GameSystem
{
    /// <summary>Speed in metres per second below which the car counts as standing.</summary>
    const float Standing = 0.05f;

    Query cars = null!;

    protected override void OnCreate() => Require(cars = Query().All<VehicleOutput, LocalTransform, SpeedComponent>());

    protected override void OnUpdate()
    {
        foreach (var rows in cars)
        {
            var transforms = rows.Write<LocalTransform>();
            var speeds = rows.Write<SpeedComponent>();
            var outputs = rows.Write<VehicleOutput>();
            var movements = rows.Read<TrafficMovementComponent>();
            foreach (var i in rows)
            {
                ref var output = ref outputs[i];
                transforms[i] = output.Place = output.Chassis.Place;
                output.Speed = movements[i].IsBackwards ? -output.Chassis.Speed : output.Chassis.Speed;
                speeds[i].Value = output.Speed < Standing ? 0 : output.Speed;
            }
        }
    }
}
