/*
 * Measures how fast ground tiles are cooked, loaded and searched, using the solids that an earlier
 * content build left in its target folder. Run goes through the stages in order, because each
 * needs the one before: WayStep fills the in-memory Tiles, the tiles fill a WayMap, and random
 * pairs of points are then searched on it. The limits in brackets are only printed beside the
 * figures; nothing compares them.
 */
using System.Diagnostics;
using System.Numerics;
using Content;
using Content.Ways;
using Core.Ways;
using Engine.Assets;

/// <summary>Times building the ground of the city and searching for paths on it. The content must have been built.</summary>
static class WaySearches
{
    internal static void Run()
    {
        var content = Path.Combine(ProjectFolder.Find(), "artifacts/content");
        // Rows are split at tabs; the fourth field of the matching row names the file to read.
        // First throws if no row matches.
        var made = File.ReadLines(Path.Combine(content, "memory")).Select(static line => line.Split('\t'))
            .First(static parts => parts is ["made", IOutput.Source, .., var address]
                && address.EndsWith(".solids", StringComparison.Ordinal));
        var source = new SourceFile("Navmesh.solids", File.ReadAllBytes(Path.Combine(content, made[3])));
        var tiles = new Tiles();
        var clock = Stopwatch.StartNew();
        new WayStep().Cook(source, tiles);
        Console.WriteLine($"All {tiles.Files.Count} tiles made in {clock.Elapsed.TotalSeconds:0.0} s (< 20 s)");

        var map = new WayMap();
        clock.Restart();
        Task.WaitAll(tiles.Files.Select(file => map.Add(WayGround.Read(file))));
        Console.WriteLine($"A tile taken in by a worker in {clock.Elapsed.TotalMilliseconds / tiles.Files.Count:0.00} ms");

        // The fixed seed repeats the same sequence of random numbers in each run.
        var random = new Random(7);
        var pairs = Enumerable.Range(0, 3000).Select(_ => Pair()).ToArray();
        // The first 1000 searches run but are dropped before sorting, so they only warm up the
        // code. Of the 2000 times left, the median is at index 1000 and the 99 % mark at 1980.
        var times = pairs.Select(pair =>
        {
            var start = Stopwatch.GetTimestamp();
            map.Mesh.Find(pair.From, pair.To);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }).Skip(1000).Order().ToArray();
        Console.WriteLine($"A way of 150 m: median {times[times.Length / 2]:0.00} ms (< 0.3 ms), "
            + $"99 of 100 within {times[times.Length * 99 / 100]:0.00} ms");

        // The clock isn't stopped after asking, so the second figure includes the time of the
        // first.
        clock.Restart();
        var searches = pairs.Take(300).Select(pair => map.Find(pair.From, pair.To)).ToArray();
        var asked = clock.Elapsed.TotalMilliseconds;
        Task.WaitAll(searches);
        Console.WriteLine($"300 at once: asked in {asked:0.00} ms (< 1 ms), "
            + $"all known after {clock.Elapsed.TotalMilliseconds:0} ms (< 10 frames)");

        (Vector3 From, Vector3 To) Pair()
        {
            while (true)
            {
                var from = new Vector3(random.Next(-350, 350), 0, random.Next(-250, 350));
                var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
                // Both ends are moved to ground by TryNearest, and the 120 units are measured from
                // the moved start. A miss at either end draws a new pair.
                if (map.Mesh.TryNearest(from, out from) && map.Mesh.TryNearest(from + new Vector3(sin, 0, cos) * 120, out var to))
                    return (from, to);
            }
        }
    }

    sealed class Tiles : IOutput
    {
        internal List<byte[]> Files { get; } = [];

        public void Add(string address, string kind, ReadOnlySpan<byte> bytes)
        {
            // The copies for the server have all tiles in one file.
            if (!address.Contains("/Tiles/"))
                return;
            lock (Files)
                Files.Add(bytes.ToArray());
        }

        public void Need(string address, string path, int line) { }

        /// <summary>
        /// Throwing ends the benchmark at the first fault.
        /// </summary>
        public void Fault(string path, int line, string text) => throw new InvalidDataException(text);
    }
}
