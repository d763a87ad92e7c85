using CitySim.Traffic.Wheels;

namespace CitySim.Traffic.Avoidance;

/// A car that was pushed off the road may come up against a post. Whose driver presses the throttle and gets nowhere backs up, and
/// tries it from there.
[UpdateIn<TrafficSimulationGroup>, After<TrafficCloseObstacleSystem>, Before<TrafficAvoidanceSystem>]
public sealed class TrafficMonoCollisionSystem : GameSystem
{
    /// Seconds until he sees it.
    const double StuckDuration = 2;

    /// How far the pedal is pressed at least, and metres a second.
    const float Pressed = 0.2f, Nowhere = 0.3f;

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
