using CitySim.Roads;
using CitySim.Traffic.Parking;

namespace CitySim.Traffic;

/// <summary>The road graph with all precomputed data that cars need.</summary>
public readonly struct RoadMap : IComponent
{
    /// <summary>Distance in metres between places where cars may appear, and from them to the ends of a path.</summary>
    const float SpawnStep = 14;

    public RoadMap(PathGraph graph)
    {
        Graph = graph;
        Distances = new PathDistances(graph);
        Parking = new ParkingPlaces(graph);
        Squares = new PathSquares(graph, Distances);
        var places = new List<SpawnPlace>();
        for (var path = 0; path < graph.Count; path++)
            if (graph.GetPathData(path) is { EntersCrossroad: false, Lane: < 0, Weight: > 0 })
            {
                var isMarked = HasMarks(path);
                for (var at = SpawnStep; at < Distances.Of(path)[^1] - SpawnStep; at += SpawnStep)
                    places.Add(PlaceAt(path, at) with
                    {
                        Chance = isMarked && !graph.GetRouteNodes(path)[Distances.NodeAfter(path, at) - 1].IsSpawn
                            ? 0 : graph.GetPathData(path).ChanceToSpawn,
                    });
            }
        Places = places;
    }

    public PathGraph Graph { get; }

    public PathDistances Distances { get; }

    public ParkingPlaces Parking { get; }

    public PathSquares Squares { get; }

    public List<SpawnPlace> Places { get; }

    /// <summary>Returns the path data of a car that appears at this place.</summary>
    public TrafficPathComponent PathAt(in SpawnPlace place) => new()
    {
        CurrentGlobalPathIndex = place.Path,
        NextGlobalPathIndex = -1,
        LocalPathNodeIndex = Distances.NodeAfter(place.Path, place.Progress),
        Progress = place.Progress,
        DestinationWayPoint = place.Position + place.Direction * 5,
    };

    /// <summary>Returns whether some points of the path are marked for new cars. Otherwise, cars appear everywhere on it.</summary>
    bool HasMarks(int path)
    {
        foreach (ref readonly var node in Graph.GetRouteNodes(path))
            if (node.IsSpawn)
                return true;
        return false;
    }

    public SpawnPlace PlaceAt(int path, float progress)
    {
        var nodes = Graph.GetRouteNodes(path);
        var next = Distances.NodeAfter(path, progress);
        var way = nodes[next].Position - nodes[next - 1].Position;
        var direction = way / MathF.Max(way.Length(), 0.001f);
        return new SpawnPlace(path, progress, nodes[next - 1].Position + direction * (progress - Distances.Of(path)[next - 1]), direction);
    }
}
