/*
 * Compares moving 5,000 cars in plain arrays with moving them as entities, on one thread and on
 * all. Each variant does the same sum, so the printed ratio shows what the storage and the
 * scheduling of the job add. A last measurement makes and destroys entities through a command
 * buffer. Time runs each action 5,000 times.
 */
using System.Diagnostics;
using System.Numerics;
using Engine.Entities;

/// <summary>Compares the storage of entities with plain arrays.</summary>
static class EntityFrames
{
    const int Cars = 5000;

    internal static void Run()
    {
        var positions = new LocalTransform[Cars];
        var speeds = new Speed[Cars];
        var plain = Time(() =>
        {
            for (var i = 0; i < positions.Length; i++)
                positions[i].Position += speeds[i].Value * 0.04f;
        });
        Console.WriteLine($"5,000 cars moved in plain arrays: {plain:0.0} µs");

        var world = new EntityWorld();
        for (var i = 0; i < Cars; i++)
        {
            var car = world.Create();
            world.Add<LocalTransform>(car);
            // All cars get the same components, so the query below matches every one of them.
            world.Add(car, new Speed(Vector3.One));
            world.Add<Alive>(car);
        }
        var cars = world.Query().All<LocalTransform, Speed, Alive>();
        foreach (var usesWorkers in (ReadOnlySpan<bool>)[false, true])
        {
            world.UsesWorkers = usesWorkers;
            var time = Time(() => world.Parallel(cars, new Move { Delta = 0.04f }));
            Console.WriteLine($"the same as entities, {(usesWorkers ? "all threads" : "one thread")}: {time:0.0} µs, "
                + $"{time / plain:0.00} times as long (< 1.3)");
        }
        // Each copy is destroyed in the same playback that makes it, so the world does not grow
        // over the 5,000 runs.
        var commands = new CommandBuffer(world);
        var template = cars.First;
        Console.WriteLine($"1,000 cars made and destroyed: {Time(() =>
        {
            for (var i = 0; i < 1000; i++)
                commands.Destroy(commands.Instantiate(template));
            commands.Playback();
        }):0} µs");
    }

    /// <summary>Returns the median of many runs in microseconds.</summary>
    static double Time(Action action)
    {
        var times = new List<double>();
        for (var i = 0; i < 5000; i++)
        {
            var start = Stopwatch.GetTimestamp();
            action();
            times.Add(Stopwatch.GetElapsedTime(start).TotalMicroseconds);
        }
        // Taking the middle of the sorted times keeps the slow first runs, which include
        // compilation, from distorting the result.
        times.Sort();
        return times[times.Count / 2];
    }

    struct Speed(Vector3 value) : IComponent { public Vector3 Value = value; }

    struct Alive : IEnableable;

    struct Move : IJob
    {
        public float Delta;

        /// <summary>
        /// Handles the rows it is given, by their own indices. Speeds are only read and transforms
        /// are written, which matches the plain loop.
        /// </summary>
        public readonly void Execute(in Rows rows)
        {
            var speeds = rows.Read<Speed>();
            var transforms = rows.Write<LocalTransform>();
            foreach (var i in rows)
                transforms[i].Position += speeds[i].Value * Delta;
        }
    }
}
