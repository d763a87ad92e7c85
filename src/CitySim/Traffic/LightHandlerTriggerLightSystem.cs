using CitySim.Core;
using CitySim.Roads;

namespace CitySim.Traffic;

/// <summary>
/// Switches the traffic lights that stay red until a vehicle comes, as where a tram crosses a street. All other lights of the crossroad are
/// red until the vehicle has left it.
/// </summary>
[UpdateIn<TrafficSimulationGroup>, After<TrafficObstacleSystem>, Before<TrafficCrossingSystem>]
public sealed class LightHandlerTriggerLightSystem : GameSystem
{
    readonly HashSet<int> wanted = [];

    /// <summary>The triggered light that is green now, by crossroad.</summary>
    readonly Dictionary<int, int> green = [];

    Query cars = null!;

    /// <summary>Requests green for a vehicle that isn't part of the traffic. The request holds for one frame.</summary>
    public void Trigger(int light) => wanted.Add(light);

    protected override void OnCreate()
    {
        Require<RoadMap>();
        cars = Query().All<TrafficTag, TrafficPathComponent>();
    }

    protected override void OnUpdate()
    {
        var roads = World.Single<RoadMap>();
        if (!roads.Graph.HasTriggers)
            return;
        foreach (var rows in cars)
        {
            var places = rows.Read<TrafficPathComponent>();
            foreach (var i in rows)
            {
                ref readonly var place = ref places[i];
                Want(roads.Graph, place.CurrentGlobalPathIndex, 0);
                if (place.NextGlobalPathIndex >= 0)
                    Want(roads.Graph, place.NextGlobalPathIndex, roads.Distances.Of(place.CurrentGlobalPathIndex)[^1] - place.Progress);
            }
        }
        foreach (var (crossroad, light) in green)
            if (!wanted.Contains(light))
            {
                roads.Graph.RemoveForceLightState(crossroad);
                green.Remove(crossroad);
            }
        foreach (var light in wanted)
            if (roads.Graph.GetLight(light) is var cycle && green.TryAdd(cycle.Crossroad, light))
                roads.Graph.ForceLightState(cycle.Crossroad, cycle.Group, LightState.Green);
        wanted.Clear();
    }

    void Want(PathGraph graph, int path, float distance)
    {
        if (graph.GetPathData(path).Light is var light and >= 0 && graph.GetLight(light).TriggerDistance > distance)
            wanted.Add(light);
    }
}
