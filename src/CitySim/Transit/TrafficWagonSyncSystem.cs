/*
 * Overwrites the speed of each wagon with that of the car its OwnerEntity names, last in the
 * traffic group, so that wagons get the value the group's earlier systems left.
 */
using CitySim.Traffic;

namespace CitySim.Transit;

/// <summary>Copies the speed of a train's first car to its wagons.</summary>
[UpdateIn<TrafficSimulationGroup>(Place.Last)]
public sealed class TrafficWagonSyncSystem : GameSystem
{
    Query wagons = null!;

    protected override void OnCreate() => Require(wagons = Query().All<TrafficWagonComponent, SpeedComponent>());

    protected override void OnUpdate()
    {
        foreach (var rows in wagons)
        {
            var owners = rows.Read<TrafficWagonComponent>();
            var speeds = rows.Write<SpeedComponent>();
            foreach (var i in rows)
                speeds[i] = World.Read<SpeedComponent>(owners[i].OwnerEntity);
        }
    }
}
