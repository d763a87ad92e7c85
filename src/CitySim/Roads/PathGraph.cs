namespace CitySim.Roads;

/// All paths of a city and how one gets from each to others, for the many who ask in each frame. A path is named by its number.
public sealed partial class PathGraph(PathData[] paths, RouteNodeData[] nodes, int[] related,
    IntersectPathInfo[] intersections, LightCycle[] lights, params ParkingPlace[] places)
{
    /// Metres before the end of a path in which somebody who has to can still change lanes.
    public const float RoomForChange = 60;

    readonly bool[] isUnlit = new bool[paths.Length], isClosed = new bool[paths.Length];

    /// Whether some lights wait for those who come.
    public bool HasTriggers { get; } = Array.Exists(lights, static light => light.TriggerDistance > 0);

    public int Count => paths.Length;

    public int NodeCount => nodes.Length;

    public ReadOnlySpan<ParkingPlace> Places => places;

    public ref readonly PathData GetPathData(int path) => ref paths[path];

    public ReadOnlySpan<RouteNodeData> GetRouteNodes(int path) => nodes.AsSpan(paths[path].NodeIndex, paths[path].NodeCount);

    /// Where one may go on at its end.
    public ReadOnlySpan<int> GetConnectedPaths(int path) => paths[path].Connected.Of(related);

    /// The others that leave the same lane.
    public ReadOnlySpan<int> GetNeighbourPaths(int path) => paths[path].Neighbours.Of(related);

    /// Those beside it, in the same direction, onto which one can change.
    public ReadOnlySpan<int> GetParallelPaths(int path) => paths[path].Parallels.Of(related);

    /// From that path one comes to the other by changing lanes, if he does it in time.
    public bool IsBeside(int path, int other) => other >= 0 && GetParallelPaths(path).Contains(other);

    /// Others that cross it or run into it, in the order in which one comes to them.
    public ReadOnlySpan<IntersectPathInfo> GetIntersectedPaths(int path) => paths[path].Intersections.Of(intersections);

    /// What the light shows now to those who want to drive onto the path.
    public LightState LightOf(int path) =>
        paths[path].Light is var light and >= 0 && !isUnlit[path] ? StateOf(light) : LightState.Uninitialized;

    public LightCycle GetLight(int light) => lights[light];

    /// What the lights of this number show now.
    public LightState StateOf(int light) => StateOf(light, Time.Now);

    public LightState StateOf(int light, double time) => lights[light].StateAt(time);

    /// Whether there are lights for those who want to drive onto the path. Theirs may lie on the ground.
    public void SwitchLight(int path, bool works) => isUnlit[path] = !works;

    /// Whoever has another way doesn't take this one just now.
    public void Close(int path, bool isFull) => isClosed[path] = isFull;

    public bool IsClosed(int path) => isClosed[path];

    /// Holds the lights of one group of a crossroad in a state. While they don't show red, all others there do. False when there are none.
    public bool ForceLightState(int crossroad, int group, LightState state)
    {
        if (!Array.Exists(lights, light => light.Crossroad == crossroad && light.Group == group))
            return false;
        RemoveForceLightState(crossroad);
        foreach (var light in lights)
            if (light.Crossroad == crossroad && (light.Group == group || state != LightState.Red))
                light.Held = light.Group == group ? state : LightState.Red;
        return true;
    }

    /// They go on as if nothing had been. False when the crossroad has no lights.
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
        // Roads that are to come are only counted.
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
        }
        writer.WriteAll(places);
    }

    internal static PathGraph Read(BinaryReader reader) =>
        new([.. Enumerable.Repeat(PathData.Missing, reader.ReadInt32()), .. reader.ReadAll<PathData>()], reader.ReadAll<RouteNodeData>(),
            reader.ReadAll<int>(), reader.ReadAll<IntersectPathInfo>(),
            [.. Enumerable.Range(0, reader.ReadInt32())
                .Select(_ => new LightCycle(reader.ReadAll<LightPhase>(), reader.ReadInt32(), reader.ReadInt32(),
                    reader.ReadSingle()))],
            reader.ReadAll<ParkingPlace>());
}
