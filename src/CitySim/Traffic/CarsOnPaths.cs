using System.Runtime.InteropServices;
using CitySim.Core;
using CitySim.Traffic.Avoidance;
using CitySim.Traffic.Lanes;

namespace CitySim.Traffic;

/// <summary>
/// Lists all cars by the path that they are on. A car that changes lanes, or leaves or joins a lane for a parking place or stop, is listed
/// on both paths, so that others see it in time. The order on a path is the same in every run.
/// <para>
/// Drivers who look for room use <see cref="EverybodyOn"/>, which also returns marked vehicles, such as those of players.
/// </para>
/// </summary>
public sealed class CarsOnPaths
{
    /// <summary>Distance in metres from the middle of a path within which a vehicle is in the way of cars.</summary>
    const float HalfWidth = 1;

    /// <summary>Seconds for which the sideways movement of marked vehicles is foreseen.</summary>
    const float Foresight = 0.8f;

    /// <summary>Greatest sideways movement in metres that is foreseen.</summary>
    const float MostAside = 2;

    readonly List<MarkedOnPath> marked = [];

    /// <summary>All vehicles on those paths that have marked ones, and for each of these paths its part of the list.</summary>
    readonly List<CarHashData> mixed = [];
    readonly Dictionary<int, Range> parts = [];
    CarHashData[] cars = [];
    int[] ends = [];
    int count;

    public ReadOnlySpan<CarHashData> All => cars.AsSpan(0, count);

    /// <summary>
    /// Marked vehicles on the roads, sorted by path. Between two lanes or on a crossroad, a vehicle is on several paths.
    /// </summary>
    internal ReadOnlySpan<MarkedOnPath> Marked => CollectionsMarshal.AsSpan(marked);

    /// <summary>Returns the cars of the traffic on the path.</summary>
    public ReadOnlySpan<CarHashData> On(int path) =>
        (uint)path < (uint)ends.Length ? cars.AsSpan(StartOf(path), ends[path] - StartOf(path)) : default;

    /// <summary>Returns the cars of the traffic on the path, and after them the marked vehicles, which have no entity.</summary>
    public ReadOnlySpan<CarHashData> EverybodyOn(int path) =>
        parts.TryGetValue(path, out var part) ? CollectionsMarshal.AsSpan(mixed)[part] : On(path);

    /// <summary>
    /// Returns whether others would have to brake hard if a vehicle with this speed appeared on the path. <paramref name="rear"/> is the
    /// place of its rear.
    /// </summary>
    internal bool WouldBrakeFor(float speed, int path, float rear, PathDistances distances, TrafficCarSettingsConfig driving)
    {
        var room = rear - driving.StandingGap + driving.StoppingDistance(speed);
        foreach (ref readonly var car in On(path))
            if (car.Rear < rear && Stop(car) > room)
                return true;
        foreach (var before in distances.WaysInto(path))
            foreach (ref readonly var car in On(before))
                if (Stop(car) - distances.Of(before)[^1] > room)
                    return true;
        return false;

        float Stop(in CarHashData car) => car.Front + car.Speed * driving.Headway + driving.StoppingDistance(car.Speed);
    }

    /// <summary>Returns whether cars stand on the path within this many metres ahead of a place.</summary>
    internal bool IsQueueWithin(int path, float place, float distance)
    {
        const float slow = 1;
        foreach (ref readonly var car in On(path))
            if (car.Progress > place && car.Rear < place + distance && car.Speed <= slow)
                return true;
        return false;
    }

    int StartOf(int path) => path == 0 ? 0 : ends[path - 1];

    internal void Fill(Query query, PathDistances distances, int paths)
    {
        if (ends.Length != paths)
            ends = new int[paths];
        Array.Clear(ends);
        count = 0;
        foreach (var rows in query)
        {
            var places = rows.Read<TrafficPathComponent>();
            var bounds = rows.Read<BoundsComponent>();
            var changes = rows.Read<TrafficChangeLaneComponent>();
            foreach (var i in rows)
            {
                ends[places[i].CurrentGlobalPathIndex]++;
                count++;
                if (OtherLane(distances, places[i], bounds[i].Extents.Z, changes[i]).Path is var other and >= 0)
                {
                    ends[other]++;
                    count++;
                }
            }
        }
        if (cars.Length < count)
            cars = new CarHashData[count * 2];
        // Counting sort: <c>ends</c> first holds the start of each path and moves on with each car that is put there.
        var start = 0;
        for (var path = 0; path < paths; path++)
            (ends[path], start) = (start, start + ends[path]);
        foreach (var rows in query)
        {
            var places = rows.Read<TrafficPathComponent>();
            var bounds = rows.Read<BoundsComponent>();
            var speeds = rows.Read<SpeedComponent>();
            var avoidances = rows.Read<TrafficAvoidanceComponent>();
            var changes = rows.Read<TrafficChangeLaneComponent>();
            foreach (var i in rows)
            {
                // A reversing car counts as standing, because nobody can follow it.
                var speed = avoidances[i].State == AvoidanceState.Default ? speeds[i].Value : 0;
                var car = new CarHashData(rows.Entities[i], places[i].Progress, bounds[i].Extents.Z, speed);
                cars[ends[places[i].CurrentGlobalPathIndex]++] = car;
                if (OtherLane(distances, places[i], bounds[i].Extents.Z, changes[i]) is { Path: >= 0 } other)
                    cars[ends[other.Path]++] = car with { Progress = car.Progress + other.Shift };
            }
        }
    }

    /// <summary>Lists the marked vehicles as well. Call it after <see cref="Fill"/>.</summary>
    internal void AddMarked(RoadMap roads)
    {
        marked.Clear();
        mixed.Clear();
        parts.Clear();
        foreach (var marker in CarMarker.Running)
            if (marker.HasSize())
                Find(roads, marker);
        marked.Sort(static (a, b) => a.Path != b.Path ? a.Path.CompareTo(b.Path) : a.Car.Progress.CompareTo(b.Car.Progress));
        for (var i = 0; i < marked.Count;)
        {
            var (path, start) = (marked[i].Path, mixed.Count);
            mixed.AddRange(On(path));
            for (; i < marked.Count && marked[i].Path == path; i++)
                mixed.Add(marked[i].Car);
            parts[path] = start..mixed.Count;
        }
    }

    /// <summary>Adds the vehicle to all paths that it blocks.</summary>
    void Find(RoadMap roads, CarMarker marker)
    {
        const float before = 0.5f, above = 2;
        var place = marker.Transform.ToWorld(marker.Center with { Y = 0 });
        var (forward, half, first) = (marker.Transform.Forward, marker.Size / 2, marked.Count);
        foreach (var path in roads.Squares.Around(place, half.Length() + HalfWidth + MostAside))
        {
            var at = roads.PlaceAt(path, roads.Distances.ProgressAt(path, place));
            var (way, right) = (place - at.Position, new Vector3(at.Direction.Z, 0, -at.Direction.X));
            var facing = Vector3.Dot(forward, at.Direction);
            var (along, across) = (MathF.Abs(facing), MathF.Abs(Vector3.Dot(forward, right)));
            var off = Vector3.Dot(way, right);
            // A vehicle that is changing lanes is listed on the new one in time.
            var soon = roads.Graph.GetPathData(path).EntersCrossroad ? off
                : off + Math.Clamp(Vector3.Dot(marker.SpeedOverGround, right) * Foresight, -MostAside, MostAside);
            if (MathF.Min(MathF.Abs(off), MathF.Abs(soon)) < half.X * along + half.Z * across + HalfWidth
                && MathF.Abs(Vector3.Dot(way, at.Direction)) < before && MathF.Abs(way.Y) < above && !IsKnown(path))
                marked.Add(new MarkedOnPath(path, marker, new CarHashData(Entity.None, at.Progress, half.Z * along + half.X * across,
                    MathF.Max(0, Vector3.Dot(marker.SpeedOverGround, at.Direction))), facing));
        }

        bool IsKnown(int path)
        {
            for (var i = first; i < marked.Count; i++)
                if (marked[i].Path == path)
                    return true;
            return false;
        }
    }

    /// <summary>
    /// Returns the second path that the car is on, or -1, and the value to add to distances on the current path to get those on the second
    /// one.
    /// </summary>
    static (int Path, float Shift) OtherLane(PathDistances distances, in TrafficPathComponent place, float halfLength,
        in TrafficChangeLaneComponent change)
    {
        if (change.IsInBothLanes(place.Progress, halfLength))
            return (change.SourcePath, change.Shift);
        var share = distances.LaneUnder(place.CurrentGlobalPathIndex);
        var isInLane = place.Progress + halfLength > share.From && place.Progress - halfLength < share.To;
        return (isInLane ? share.Lane : -1, share.Shift);
    }
}
