/*
 * Measures how long it takes to turn laid segments into a road network, for one crossroad and for
 * grids with one and two lanes. Run prepares the input outside the timing and passes the work to
 * Measure, which prints the median. Each grid is timed twice, once only built and once also baked
 * into entities.
 */
using System.Diagnostics;
using CitySim.Roads.Baking;
using CitySim.Traffic;
using CitySim.Workshop;
using CitySim.Workshop.Grounds;
using Engine.Entities;

/// <summary>Times building roads from the segments that a designer has laid.</summary>
static class RoadMaking
{
    internal static void Run()
    {
        var crossroad = new RoadField { Segments = [new() { LaneCount = 2, UTurns = true }] };
        Measure("A crossroad with lights, crosswalks and all turns is made", "< 1 ms", 500, () => FieldBuilder.Build(crossroad));
        foreach (var lanes in (int[])[1, 2])
        {
            var grid = RoadGrid.Make(new RoadGridSettings { SquareCount = 20, LaneCount = lanes });
            Measure($"A grid of 20 × 20 with {lanes} lanes is made", "", 5, () => FieldBuilder.Build(grid));
            Measure($"A grid of 20 × 20 with {lanes} lanes is made and baked", "< 1000 ms", 5, () =>
            {
                // Each run bakes into a fresh world, so no entities pile up between runs. Creating
                // and disposing it counts in the time, as does building the grid again.
                using var world = new EntityWorld(typeof(TrafficTag).Assembly);
                RoadBaker.Bake(FieldBuilder.Build(grid).Network, world, Console.WriteLine);
            });
        }
    }

    /// <summary>Runs the action several times first, while the code is still being compiled.</summary>
    static void Measure(string what, string aim, int times, Action act)
    {
        for (var i = 0; i < times; i++)
            act();
        var taken = new double[times];
        for (var i = 0; i < times; i++)
        {
            var start = Stopwatch.GetTimestamp();
            act();
            taken[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        // Once sorted, the middle entry is the median: index 250 of 500, or 2 of 5.
        Array.Sort(taken);
        Console.WriteLine($"{what}: {taken[times / 2]:0.00} ms {(aim == "" ? "" : $"({aim})")}");
    }
}
