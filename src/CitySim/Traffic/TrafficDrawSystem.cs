/*
 * Rebuilds the list of drawn cars on each update, with one entry per car. Most of the data comes
 * straight from the car's components, while the place is either blended between two physics steps
 * or taken from the chassis in VehicleOutput. Nothing is drawn until Drawn has been set.
 */
using CitySim.Core;
using CitySim.Traffic.Wheels;
using CitySim.Traffic.Wrecks;

namespace CitySim.Traffic;

/// <summary>Draws all cars, interpolated between their places in the last two physics steps.</summary>
[UpdateIn<PresentationGroup>, Manual]
public sealed class TrafficDrawSystem : GameSystem
{
    Query cars = null!;

    public DrawnCars? Drawn { get; set; }

    protected override void OnCreate() => cars = Query().All<TrafficTag, CarModelComponent, LocalTransform>();

    protected override void OnUpdate()
    {
        if (Drawn == null)
            return;
        // With a share of 0.25, a car that went from 10 to 12 metres is drawn at 10.5.
        var share = GameLoop.Current.StepShare;
        Drawn.Clear();
        foreach (var rows in cars)
        {
            var transforms = rows.Read<LocalTransform>();
            var before = rows.Read<PreviousTransform>();
            var looks = rows.Read<CarModelComponent>();
            var speeds = rows.Read<SpeedComponent>();
            var movements = rows.Read<TrafficMovementComponent>();
            var lights = rows.Read<VehicleLightComponent>();
            var hits = rows.Read<CarHitReactionData>();
            foreach (var i in rows)
            {
                var look = new CarLook(looks[i].Paint, movements[i].SteeringAngle, movements[i].Rolled)
                {
                    Brakes = speeds[i].IsBraking,
                    IsBackwards = movements[i].IsBackwards, HasDriver = rows.IsOn<HasDriverTag>(i), Blinker = lights[i].BlinkerState,
                    Seed = rows.Entities[i].Index, Hit = hits[i].Now,
                };
                // The query doesn't ask for VehicleOutput, so it is read only once IsOn has
                // confirmed it. Such a car is drawn at its chassis transform without blending, and
                // its look also gets the chassis lifts.
                if (rows.IsOn<VehicleOutput>(i) && rows.Read<VehicleOutput>()[i].Chassis is var chassis)
                    Drawn.Add(looks[i].Value, chassis.Transform.Position, chassis.Transform.Rotation, look with { Lifts = chassis.Lifts });
                else
                    Drawn.Add(looks[i].Value, Vector3.Lerp(before[i].Position, transforms[i].Position, share),
                        Quaternion.Slerp(before[i].Rotation, transforms[i].Rotation, share), look);
            }
        }
    }

    /// <summary>
    /// OnUpdate no longer clears the list once the system stops, so the last cars would otherwise
    /// stay in it.
    /// </summary>
    protected override void OnStopRunning() => Drawn?.Clear();

    protected override void OnDestroy() => Drawn?.Root.Alive()?.DestroyNow();
}
