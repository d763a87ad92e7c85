namespace CitySim.Roads;

/// <summary>All driving paths of a city and the connections between them. A path is identified by its number.</summary>
public sealed partial class PathGraph(PathData[] paths, RouteNodeData[] nodes, int[] related,
    IntersectPathInfo[] intersections, LightCycle[] lights, params ParkingPlace[] places)
{
    /// <summary>Length of road in metres that a car needs to change lanes before the end of a path.</summary>
    public const float RoomForChange = 60;

    readonly bool[] isUnlit = new bool[paths.Length], isClosed = new bool[paths.Length];

    /// <summary>Whether some traffic lights react to approaching vehicles.</summary>
    public bool HasTriggers { get; } = Array.Exists(lights, static light => light.TriggerDistance > 0);

    public int Count => paths.Length;

    public int NodeCount => nodes.Length;

    public ReadOnlySpan<ParkingPlace> Places => places;

    public ref readonly PathData GetPathData(int path) => ref paths[path];

    public ReadOnlySpan<RouteNodeData> GetRouteNodes(int path) => nodes.AsSpan(paths[path].NodeIndex, paths[path].NodeCount);

    /// <summary>Returns the paths that continue at the end of this one.</summary>
    public ReadOnlySpan<int> GetConnectedPaths(int path) => paths[path].Connected.Of(related);

    /// <summary>Returns the other paths that begin in the same lane.</summary>
    public ReadOnlySpan<int> GetNeighbourPaths(int path) => paths[path].Neighbours.Of(related);

    /// <summary>Returns the paths beside this one in the same direction, to which a car can change.</summary>
    public ReadOnlySpan<int> GetParallelPaths(int path) => paths[path].Parallels.Of(related);

    /// <summary>Returns whether a car can get from one path to the other by changing lanes.</summary>
    public bool IsBeside(int path, int other) => other >= 0 && GetParallelPaths(path).Contains(other);

    /// <summary>Returns the points where other paths cross or join this one, in driving order.</summary>
    public ReadOnlySpan<IntersectPathInfo> GetIntersectedPaths(int path) => paths[path].Intersections.Of(intersections);

    /// <summary>
    /// Returns the current state of the light that controls the entry to the path; Uninitialized if there is none or it is broken.
    /// </summary>
    public LightState LightOf(int path) =>
        paths[path].Light is var light and >= 0 && !isUnlit[path] ? StateOf(light) : LightState.Uninitialized;

    public LightCycle GetLight(int light) => lights[light];

    /// <summary>Returns the current state of the light with this number.</summary>
    public LightState StateOf(int light) => StateOf(light, Time.Now);

    public LightState StateOf(int light, double time) => lights[light].StateAt(time);

    /// <summary>Marks the traffic light before the path as working or broken, for example if it was knocked over.</summary>
    public void SwitchLight(int path, bool works) => isUnlit[path] = !works;

    /// <summary>Marks the path as full, so that cars with another choice avoid it, or opens it again.</summary>
    public void Close(int path, bool isFull) => isClosed[path] = isFull;

    public bool IsClosed(int path) => isClosed[path];

    /// <summary>
    /// Holds one group of lights at a crossroad in a state; unless that state is red, all its other lights turn red. People get green
    /// together with the cars of their group. Returns false if there is no such group.
    /// </summary>
    public bool ForceLightState(int crossroad, int group, LightState state)
    {
        if (!Array.Exists(lights, light => light.Crossroad == crossroad && light.Group == group))
            return false;
        RemoveForceLightState(crossroad);
        foreach (var light in lights)
            if (light.Crossroad == crossroad && (light.Group == group || state != LightState.Red))
                light.Held = light.Group == group && (state == LightState.Green || !light.IsForWalkers) ? state : LightState.Red;
        return true;
    }

    /// <summary>Lets the lights of a crossroad follow their cycles again. Returns false if it has none.</summary>
    public bool RemoveForceLightState(int crossroad)
    {
        var found = false;
        foreach (var light in lights)
            if (light.Crossroad == crossroad)
                (light.Held, found) = (null, true);
        return found;
    }

    public Vector3 GetClosestPoint(int path, Vector3 place)
    {
        var points = GetRouteNodes(path);
        var closest = points[0].Position;
        for (var i = 1; i < points.Length; i++)
        {
            var from = points[i - 1].Position;
            var along = points[i].Position - from;
            var share = Math.Clamp(Vector3.Dot(place - from, along) / MathF.Max(along.LengthSquared(), 0.001f), 0, 1);
            if (Vector3.DistanceSquared(from + along * share, place) < Vector3.DistanceSquared(closest, place))
                closest = from + along * share;
        }
        return closest;
    }

    internal void Write(BinaryWriter writer)
    {
        // For a graph whose roads are loaded later, only the number of paths is written.
        writer.Write(nodes.Length == 0 ? paths.Length : 0);
        writer.WriteAll(nodes.Length == 0 ? [] : paths);
        writer.WriteAll(nodes);
        writer.WriteAll(related);
        writer.WriteAll(intersections);
        writer.Write(lights.Length);
        foreach (var light in lights)
        {
            writer.WriteAll(light.Phases);
            writer.Write(light.Crossroad);
            writer.Write(light.Group);
            writer.Write(light.TriggerDistance);
            writer.Write(light.IsForWalkers);
        }
        writer.WriteAll(places);
    }

    internal static PathGraph Read(BinaryReader reader) =>
        new([.. Enumerable.Repeat(PathData.Missing, reader.ReadInt32()), .. reader.ReadAll<PathData>()], reader.ReadAll<RouteNodeData>(),
            reader.ReadAll<int>(), reader.ReadAll<IntersectPathInfo>(),
            [.. Enumerable.Range(0, reader.ReadInt32())
                .Select(_ => new LightCycle(reader.ReadAll<LightPhase>(), reader.ReadInt32(), reader.ReadInt32(),
                    reader.ReadSingle(), reader.ReadBoolean()))],
            reader.ReadAll<ParkingPlace>());
}
