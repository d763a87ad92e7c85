using System.Diagnostics;
using System.Globalization;
using Engine.Drawing;

/// <summary>Measures the frames of the running game: time, processor work, memory, triangles, and the heaviest meshes.</summary>
sealed class FrameTimes
{
    /// <summary>Frames between two inspections of the meshes, which take time themselves.</summary>
    const int LookInterval = 120;

    /// <summary>Initial capacity of the lists. If they grew, their memory would count as the game's.</summary>
    const int MostFrames = 1 << 14;

    readonly List<double> lengths = new(MostFrames);
    readonly List<long> bytes = new(MostFrames);
    readonly Dictionary<string, MeshUse> heaviest = [];
    long last, begun, allocated, mainWork, draws, triangles;
    TimeSpan work;

    /// <summary>Bytes that the median frame allocates. The median ignores frames in which new things appear.</summary>
    internal long UsualBytes => bytes.Order().ElementAt(bytes.Count / 2);

    internal void Begin()
    {
        (last, mainWork, work) = (Stopwatch.GetTimestamp(), MainWork, Environment.CpuUsage.TotalTime);
        begun = GC.GetAllocatedBytesForCurrentThread();
    }

    /// <summary>Called once per frame.</summary>
    internal void Note()
    {
        var now = Stopwatch.GetTimestamp();
        lengths.Add(Stopwatch.GetElapsedTime(last, now).TotalMilliseconds);
        last = now;
        draws += Graphics.Counters.Draws;
        triangles += Graphics.Counters.Triangles;
        bytes.Add(GC.GetAllocatedBytesForCurrentThread() - begun);
        allocated += bytes[^1];
        if (lengths.Count % LookInterval == 0)
            foreach (var use in Graphics.HeaviestMeshes.Take(10))
                if (use.Triangles > heaviest.GetValueOrDefault(use.Mesh.Name).Triangles)
                    heaviest[use.Mesh.Name] = use;
        begun = GC.GetAllocatedBytesForCurrentThread();
    }

    internal void Print()
    {
        var (count, sorted) = (lengths.Count, lengths.Order().ToArray());
        Console.WriteLine($"{count} frames: median {sorted[count / 2]:0.0} ms (< 16.7 ms), 99 % within {sorted[count * 99 / 100]:0.0} ms "
            + $"(< 25 ms), the longest {sorted[^1]:0} ms");
        Console.WriteLine($"Each frame: {(MainWork - mainWork) / 1e6 / count:0.0} ms of the main thread, "
            + $"{(Environment.CpuUsage.TotalTime - work).TotalMilliseconds / count:0.0} ms of all threads, "
            + $"{allocated / count:N0} bytes allocated, most for what comes into view, "
            + $"{draws / count} draws, {triangles / count:N0} triangles");
        Console.WriteLine("The heaviest meshes in view:");
        foreach (var use in heaviest.Values.OrderByDescending(static use => use.Triangles).Take(10))
            Console.WriteLine($"{use.Triangles,9:N0} triangles in {use.Copies,3} copies of {use.Mesh.Name}");
    }

    /// <summary>Nanoseconds for which the main thread has worked. It is the first thread of the process.</summary>
    static long MainWork =>
        long.Parse(File.ReadAllText($"/proc/self/task/{Environment.ProcessId}/schedstat").Split(' ')[0], CultureInfo.InvariantCulture);
}
