/*
 * Checks each public transport route against the path graph and creates one entity for each route
 * that can be driven as a closed loop. Bake translates path ids into graph numbers, lets FaultOf
 * reject broken loops, has AddStop write the stops into the array and only then copies the array
 * into the entity's buffer. A faulty route is reported and skipped whole, while a faulty stop is
 * dropped alone. The path numbers index both the graph and the usable roads, so both must share
 * one numbering.
 */
using CitySim.Crowd;
using CitySim.Roads.Records;
using CitySim.Transit;

namespace CitySim.Roads.Baking;

/// <summary>Turns the records of bus and tram lines into closed routes.</summary>
sealed class RouteBaker(RoadNetwork network, UsableRoads roads, Action<string> report)
{
    /// <summary>Distance in metres from a stop within which a path passes it.</summary>
    const float Near = 1.5f;

    /// <summary>Least distance in metres between a stopping vehicle and the end of its path.</summary>
    const float BeforeEnd = 0.3f;

    readonly Dictionary<int, TrafficNode> nodes = network.Nodes.ToDictionary(static node => node.Id);

    internal void Bake(EntityWorld world)
    {
        var pavements = world.Single<PedestrianGraphReference>().Graph;
        var graph = world.Single<PathGraphReference>().Graph;
        foreach (var route in network.Routes)
        {
            // Unusable paths stay in the array as -1 instead of being dropped, so that FaultOf can
            // name their place in the list.
            var way = route.Paths.ConvertAll(path => new FixedRouteNodeElement { PathKey = roads.NumberOf(path),
                StopProgress = -1, StopNode = -1 })
                .ToArray();
            if (FaultOf(graph, way, route.Type == RouteType.Bus) is { } fault)
            {
                report($"The line '{route.Name}' ({route.Id}) {fault}, so it isn't served.");
                continue;
            }
            foreach (var stop in route.Stops)
                AddStop(route, stop, way, pavements);
            var entity = world.Create();
            world.Add(entity, new TrafficPublicRouteSettings
                { Id = route.Id, TrafficPublicType = route.Type, MaxVehicleCount = route.MostVehicles,
                    PreferredIntervalDistance = route.Spacing, Vehicle = route.Vehicle });
            var list = new Buffer<FixedRouteNodeElement>();
            foreach (var element in way)
                list.Add(element);
            world.Add(entity, list);
        }
    }

    static string? FaultOf(PathGraph graph, FixedRouteNodeElement[] way, bool changesLanes)
    {
        if (way.Length == 0)
            return "has no paths";
        // The remainder closes the loop: of three paths, path 2 must lead on to path 0. Where lane
        // changes are allowed, the next path may also lie beside this one, if this one is longer
        // than RoomForChange and the next isn't followed by another path beside it.
        for (var i = 0; i < way.Length; i++)
            if (way[i].PathKey < 0)
                return $"leads over path {i} of its list, which can't be driven";
            else if (way[(i + 1) % way.Length].PathKey is var next and >= 0 && !graph.GetConnectedPaths(way[i].PathKey).Contains(next)
                && !(changesLanes && graph.IsBeside(way[i].PathKey, next)
                    && graph.GetPathData(way[i].PathKey).PathLength > PathGraph.RoomForChange
                    && !graph.IsBeside(next, way[(i + 2) % way.Length].PathKey)))
                return $"doesn't go on after path {i} of its list";
        return null;
    }

    /// <summary>Adds a stop to the first path of the line that passes it.</summary>
    void AddStop(Route route, int stop, FixedRouteNodeElement[] way, PedestrianGraph pavements)
    {
        // Elements that already have a stop are passed over, so a second stop on the same path
        // needs a later path that passes it too.
        var at = nodes.TryGetValue(stop, out var node)
            ? Array.FindIndex(way, element => !element.HasStop && ProgressAt(element, node.Position) >= 0) : -1;
        var waiting = network.PedestrianNodes.Find(place => place.Type == PedestrianNodeType.PublicStop && place.TrafficNode == stop);
        if (at < 0 || waiting == null)
        {
            var fault = at < 0 ? "isn't on its route" : "has no place to wait";
            report($"The stop {stop} of the line '{route.Name}' {fault} and is left out.");
            return;
        }
        // A stop at 39.9 m of a 40 m path is stored as 39.7 m.
        way[at].StopProgress = MathF.Min(ProgressAt(way[at], node!.Position), roads.Paths[way[at].PathKey].Length - BeforeEnd);
        way[at].StopNode = NumberOf(pavements, waiting);
    }

    /// <summary>Returns how many metres along the path the place lies, or a negative number if the path doesn't pass it.</summary>
    float ProgressAt(in FixedRouteNodeElement element, Vector3 place)
    {
        var points = roads.Paths[element.PathKey].Waypoints;
        // Starting at Near means that only segments closer than 1.5 m count; on a tie the earlier
        // one wins.
        var (nearest, found, before) = (Near, -1f, 0f);
        for (var i = 1; i < points.Count; i++)
        {
            var (from, way) = (points[i - 1].Position, points[i].Position - points[i - 1].Position);
            // Projects the place onto the segment. The lower bound avoids dividing by zero when
            // two waypoints coincide. A place beside the second of two 10 m segments, 4 m along
            // it, gets share 0.4 and progress 14.
            var share = Math.Clamp(Vector3.Dot(place - from, way) / MathF.Max(way.LengthSquared(), 0.001f), 0, 1);
            if (Vector3.Distance(from + way * share, place) is var distance && distance < nearest)
                (nearest, found) = (distance, before + way.Length() * share);
            before += way.Length();
        }
        return found;
    }

    static int NumberOf(PedestrianGraph pavements, PedestrianNode waiting)
    {
        // Positions are compared exactly, so the graph has to hold the same coordinates as the
        // record.
        for (var i = 0; i < pavements.Count; i++)
            if (pavements[i].Type == PedestrianNodeType.PublicStop && pavements[i].Position == waiting.Position)
                return i;
        return -1;
    }
}
