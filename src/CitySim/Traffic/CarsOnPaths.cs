namespace CitySim.Traffic;

/// All cars, sorted by the path that they are on. Within a path they stand in the order of the query, on every run.
public sealed class CarsOnPaths
{
    CarHashData[] cars = [];
    int[] ends = [];
    int count;

    public ReadOnlySpan<CarHashData> All => cars.AsSpan(0, count);

    public ReadOnlySpan<CarHashData> On(int path) =>
        (uint)path < (uint)ends.Length ? cars.AsSpan(StartOf(path), ends[path] - StartOf(path)) : default;

    int StartOf(int path) => path == 0 ? 0 : ends[path - 1];

    internal void Fill(Query query, int paths)
    {
        if (ends.Length != paths)
            ends = new int[paths];
        Array.Clear(ends);
        count = 0;
        foreach (var rows in query)
        {
            var places = rows.Read<TrafficPathComponent>();
            foreach (var i in rows)
                ends[places[i].CurrentGlobalPathIndex]++;
            count += rows.Count;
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
            foreach (var i in rows)
                cars[ends[places[i].CurrentGlobalPathIndex]++] =
                    new CarHashData(rows.Entities[i], places[i].Progress, bounds[i].Extents.Z, speeds[i].Value);
        }
    }
}
