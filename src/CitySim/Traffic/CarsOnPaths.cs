using CitySim.Traffic.Avoidance;
using CitySim.Traffic.Lanes;

namespace CitySim.Traffic;

/// All cars, sorted by the path that they are on. Who drives aside to a place, or comes from there, is also on the lane's path
/// while he is in the lane, so others see him in time; and who changes lanes is in both. Within a path cars stand in the order of
/// the query, on every run.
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
        // Each path's end is first the place of its first car, and moves on with each one that is put there.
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
                // Who backs up is no car that one can follow.
                var speed = avoidances[i].State == AvoidanceState.Default ? speeds[i].Value : 0;
                var car = new CarHashData(rows.Entities[i], places[i].Progress, bounds[i].Extents.Z, speed);
                cars[ends[places[i].CurrentGlobalPathIndex]++] = car;
                if (OtherLane(distances, places[i], bounds[i].Extents.Z, changes[i]) is { Path: >= 0 } other)
                    cars[ends[other.Path]++] = car with { Progress = car.Progress + other.Shift };
            }
        }
    }

    /// The path is -1 when it is in one lane only.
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
