/*
 * Measures how long frames take while a camera travels through the streamed city. Run builds the
 * content for the wanted size, opens the city and calls Move for standing, walking and flying.
 * Move advances the camera by a fixed distance per frame, times the frame until its picture is
 * ready and prints a line of statistics. The routes thus stay the same on a slow machine, and only
 * the times differ.
 */
using System.Diagnostics;
using Content;
using Engine.Assets;

namespace PicturesTests;

/// <summary>
/// Measures frame times on a walk through the streets and a flight over the streamed city: ./test --time CityFlight. For another size of
/// the city: ./test --time CityFlight 4096.
/// </summary>
static class CityFlight
{
    /// <summary>
    /// Seconds of travel per frame, whatever the frame really takes: at speed 6 the camera moves
    /// 0.2 m.
    /// </summary>
    const float FrameLength = 1 / 30f;

    internal static void Run(int size)
    {
        Graphics.Quality = Quality.Low;
        Stage.Open();
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        AssetStore.Open("city", new ContentFolder(Build(size)));
        // The route follows the streets at a height of 2 m.
        var streets = City.Streets.Tour.Find(City.CityPlan.Make(size).Streets).Select(static point => point with { Y = 2 }).ToArray();
        camera.Transform.Position = streets[0];
        var watch = Stopwatch.StartNew();
        CityPicture.Open(streets[0]);
        Console.WriteLine($"City of {size} m: loaded after {watch.Elapsed.TotalSeconds:0.0} s");
        // Almost still: 0.05 m/s for at most 1 m gives about 600 frames. The second point is there
        // to look at.
        Move("Standing", camera.Transform, [streets[0], streets[0] + new Vector3(0, 0, 1)], 0.05f);
        Move("Walk", camera.Transform, streets, speed: 6, most: 100);
        // The flight grows with the city: for 4096 m it starts 1843 m from the middle.
        var corner = size * 0.45f;
        Move("Flight", camera.Transform, [new Vector3(-corner, 35, -corner * 0.8f), new Vector3(corner, 35, corner),
            new Vector3(corner, 25, -corner * 0.8f)], speed: 20, most: 1200);
        // A larger city has more in view. With the same view distance its size must cost nothing.
        StreamingSceneManager.farDistance = 600;
        // This route is the same for each size, so its numbers can be compared between cities.
        Move("Flight through the middle, with a view of 600 m", camera.Transform, [new Vector3(-400, 35, -320), new Vector3(400, 35, 400)],
            speed: 20, most: 500);
    }

    /// <summary>
    /// Follows the points of way, at least two, until the last is reached or most metres are used
    /// up. It needs 100 frames or more, since memory is sampled at every hundredth.
    /// </summary>
    static void Move(string name, Transform traveller, Vector3[] way, float speed, float most = 1)
    {
        traveller.Position = way[0];
        traveller.LookAt(way[1]);
        // Lets loading after the jump to the start settle, so it isn't measured.
        Stage.Run(2);
        var times = new List<double>();
        var least = long.MaxValue;
        var largest = 0L;
        // Clears old garbage first, so the collections counted below stem from the journey.
        GC.Collect();
        var collections = GC.CollectionCount(2);
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        var worked = Environment.CpuUsage.TotalTime;
        for (var (next, gone) = (1, 0f); next < way.Length && gone < most; gone += speed * FrameLength)
        {
            var left = way[next] - traveller.Position;
            // Closer than one step: heads for the next point without drawing a frame. The step
            // still counts towards most.
            if (left.Length() < speed * FrameLength)
            {
                next++;
                continue;
            }
            traveller.Position += Vector3.Normalize(left) * speed * FrameLength;
            // Turns by a twentieth of the remaining angle per frame and keeps the view level, so
            // corners don't swing the camera round at once.
            traveller.Rotation = Quaternion.Slerp(traveller.Rotation, Angles.Looking(left with { Y = 0 }, Vector3.UnitY), 0.05f);
            var start = Stopwatch.GetTimestamp();
            Stage.Step();
            Stage.WaitForPicture();
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            if (times.Count % 100 == 0)
            {
                least = Math.Min(least, Environment.WorkingSet);
                largest = Math.Max(largest, Environment.WorkingSet);
            }
        }
        // Counts the allocations of this thread only, whereas the processor time below is that of
        // the whole process.
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        worked = Environment.CpuUsage.TotalTime - worked;
        var slow = times.Count(static time => time > 66);
        times.Sort();
        // The times are sorted by now, so an index gives the share: of 600 frames, entry 300 is
        // the median and entry 594 the limit for 99 %.
        Console.WriteLine($"{name}: {times.Count} frames, median {times[times.Count / 2]:0.0} ms, "
            + $"99 % under {times[times.Count * 99 / 100]:0.0}, "
            + $"longest {times[^1]:0.0}, {slow} over 66, {worked.TotalMilliseconds / times.Count:0} ms of work on all cores; "
            + $"{allocated / times.Count} bytes a frame, {GC.CollectionCount(2) - collections} full collections, "
            + $"memory {least >> 20} to {largest >> 20} MB, {GC.GetTotalMemory(forceFullCollection: true) >> 20} MB of it "
            + $"objects; {Graphics.Counters}");
    }

    /// <summary>
    /// Returns the folder with content for a city of this size. The usual size needs only the
    /// normal build; another gets a folder of its own, so the usual content stays as it is.
    /// </summary>
    internal static string Build(int size)
    {
        var root = PictureTest.FindRoot();
        var target = PictureTest.BuildContent();
        if (size == City.CityRecipe.Size)
            return target;
        // Most of the content is the same for each size of the city, so it is copied.
        var usual = new DirectoryInfo(target);
        target = Path.Combine(root, $"artifacts/content-{size}");
        // Copied only the first time. Later calls keep the folder and just run the build on it.
        if (!Directory.Exists(target))
        {
            Directory.CreateDirectory(target);
            // The lock file stays: other processes may be checking the content just now.
            foreach (var file in usual.EnumerateFiles().Where(static file => file.Name != FolderLock.FileName))
                file.CopyTo(Path.Combine(target, file.Name));
        }
        // Only the recipes for city and roads are swapped for ones of the new size; the others
        // pass through unchanged.
        new ContentBuild(Path.Combine(root, "content"), target, Menu.Steps,
            [.. Menu.Recipes.Select(recipe => recipe switch
            {
                City.CityRecipe => new City.CityRecipe(size),
                City.Traffic.RoadRecipe => new City.Traffic.RoadRecipe(size),
                _ => recipe,
            })]).Run();
        return target;
    }
}
