using CitySim.Traffic.Wheels;

namespace CitySim.Traffic.Avoidance;

/// <summary>
/// Lets a car reverse if its driver presses the throttle but the car doesn't move, for example because it stands against a post.
/// </summary>
[UpdateIn<TrafficSimulationGroup>, After<TrafficCloseObstacleSystem>, Before<TrafficAvoidanceSystem>]
public sealed class TrafficMonoCollisionSystem : GameSystem
{
    /// <summary>Seconds until the driver reacts.</summary>
    const double StuckDuration = 2;

    /// <summary>Position of the throttle from which it counts as pressed.</summary>
    const float Pressed = 0.2f;

    /// <summary>Speed in metres per second below which the car doesn't move.</summary>
    const float Nowhere = 0.3f;

    TrafficAvoidanceSystem avoidance = null!;
    Query cars = null!;

    protected override void OnCreate()
    {
        avoidance = World.System<TrafficAvoidanceSystem>();
        Require(cars = Query().All<VehicleOutput, VehicleInput, TrafficStuckInfoComponent, HasDriverTag>());
    }

    protected override void OnUpdate()
    {
        foreach (var rows in cars)
        {
            var inputs = rows.Read<VehicleInput>();
            var outputs = rows.Read<VehicleOutput>();
            var infos = rows.Write<TrafficStuckInfoComponent>();
            foreach (var i in rows)
                if (inputs[i].Throttle < Pressed || MathF.Abs(outputs[i].Speed) > Nowhere)
                    infos[i].PushesSince = 0;
                else if (infos[i].PushesSince == 0)
                    infos[i].PushesSince = Time.Now;
                else if (Time.Now - infos[i].PushesSince > StuckDuration)
                {
                    avoidance.TryBackUp(rows.Entities[i]);
                    infos[i].PushesSince = 0;
                }
        }
    }
}
