using CitySim.Traffic.Avoidance;
using CitySim.Traffic.Lanes;

namespace CitySim.Traffic;

/// <summary>
/// Lists all cars by the path that they are on. A car that changes lanes, or leaves or joins a lane for a parking place or stop, is listed
/// on both paths, so that others see it in time. The order on a path is the same in every run.
/// </summary>
public sealed class CarsOnPaths
{
    CarHashData[] cars = [];
    int[] ends = [];
    int count;

    public ReadOnlySpan<CarHashData> All => cars.AsSpan(0, count);

    public ReadOnlySpan<CarHashData> On(int path) =>
        (uint)path < (uint)ends.Length ? cars.AsSpan(StartOf(path), ends[path] - StartOf(path)) : default;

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

    /// <summary>
    /// Returns the second path that the car is on, or -1, and the value to add to distances on the current path to get those on the second
    /// one.
    /// </summary>
    static (int Path, float Shift) OtherLane(PathDistances distances, in TrafficPathComponent place, float halfLength,
        in TrafficChangeLaneComponent change)
    {
        if (change.IsInBothLanes(place.Progress))
            return (change.SourcePath, change.Shift);
        var share = distances.LaneUnder(place.CurrentGlobalPathIndex);
        var isInLane = place.Progress + halfLength > share.From && place.Progress - halfLength < share.To;
        return (isInLane ? share.Lane : -1, share.Shift);
    }
}
