using CitySim.Traffic.Avoidance;

namespace CitySim.Traffic;

/// All cars, sorted by the path that they are on. Who drives aside to a place, or comes from there, is also on the lane's path while
/// he is in the lane, so others see him in time. Within a path cars stand in the order of the query, on every run.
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
            foreach (var i in rows)
            {
                ends[places[i].CurrentGlobalPathIndex]++;
                count++;
                if (IsInLane(distances, places[i], bounds[i].Extents.Z, out var share))
                {
                    ends[share.Lane]++;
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
            foreach (var i in rows)
            {
                // Who backs up is no car that one can follow.
                var speed = avoidances[i].State == AvoidanceState.Default ? speeds[i].Value : 0;
                var car = new CarHashData(rows.Entities[i], places[i].Progress, bounds[i].Extents.Z, speed);
                cars[ends[places[i].CurrentGlobalPathIndex]++] = car;
                if (IsInLane(distances, places[i], bounds[i].Extents.Z, out var share))
                    cars[ends[share.Lane]++] = car with { Progress = car.Progress + share.Shift };
            }
        }
    }

    static bool IsInLane(PathDistances distances, in TrafficPathComponent place, float halfLength, out LaneShare share)
    {
        share = distances.LaneUnder(place.CurrentGlobalPathIndex);
        return share.Lane >= 0 && place.Progress + halfLength > share.From && place.Progress - halfLength < share.To;
    }
}
