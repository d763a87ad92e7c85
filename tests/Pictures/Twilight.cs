using System.Diagnostics;
using Engine.Assets;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>
/// Films dawn and dusk at a street corner, with five pictures for each second of play. ./test --time Twilight measures all of dusk.
/// </summary>
public class Twilight
{
    const float PicturesPerSecond = 5;

    /// <summary>Largest allowed change of brightness between two pictures, as a share, in each ninth of the picture.</summary>
    const float MostChange = 0.02f;

    [Fact]
    public void The_light_changes_gradually_at_dawn_and_dusk()
    {
        Open(480, 270);
        var faults = Play("Dusk", 17.5f, 20).Concat(Play("Dawn", 4, 6.5f)).ToArray();
        Assert.True(faults.Length == 0, string.Join("\n", faults.Take(20)));
    }

    /// <summary>Prints the frame times of the two hours of dusk, when all the light changes.</summary>
    internal static void Measure()
    {
        const float perSecond = 30, hoursPerFrame = 24 / 3600f / perSecond;
        Open(1280, 720);
        Graphics.Daylight = Daylight.At(18);
        // Long enough for flocks, smoke and lists to reach their full size.
        Stage.Run(120);
        Stage.Settle();
        var times = new double[(int)(2 / hoursPerFrame)];
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < times.Length; i++)
        {
            Graphics.Daylight = Daylight.At(18 + i * hoursPerFrame);
            var start = Stopwatch.GetTimestamp();
            Stage.Step();
            Stage.WaitForPicture();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        Array.Sort(times);
        var median = times[times.Length / 2];
        Console.WriteLine($"Dusk: {times.Length} frames, median {median:0.0} ms, longest {times[^1]:0.0} ms, "
            + $"{times.Count(time => time > 2 * median)} over twice the median; {allocated} bytes allocated");
    }

    static void Open(int width, int height)
    {
        Graphics.Quality = Quality.Low;
        CityPicture.OpenCorner(width, height);
    }

    static List<string> Play(string name, float from, float to)
    {
        const float hoursPerPicture = 24 / 3600f / PicturesPerSecond;
        var faults = new List<string>();
        var shown = new List<Picture>();
        var before = new float[9];
        var next = from;
        // The hour has jumped, which never happens during play, so the light needs some seconds to follow.
        Graphics.Daylight = Daylight.At(from);
        Stage.Run(4);
        for (var hour = from; hour < to; hour += hoursPerPicture)
        {
            Graphics.Daylight = Daylight.At(hour);
            Stage.Step(1 / PicturesPerSecond);
            if (hour < from + 3 * hoursPerPicture)
                continue;
            var picture = Graphics.Read();
            for (var i = 0; i < 9; i++)
            {
                var now = Brightness(picture, i % 3, i / 3);
                var change = MathF.Abs(now - before[i]) / MathF.Max(before[i], 1);
                if (before[i] > 0 && change > MostChange)
                    faults.Add($"{name}, {hour:0.000}: ninth {i} changes by {change:0.0%}.");
                before[i] = now;
            }
            if (hour < next)
                continue;
            next += 1 / 6f;
            shown.Add(picture);
        }
        Sheet.Of(shown, 6).Save(Path.Combine(PictureTest.FindRoot(), "artifacts/pictures/Twilight", name + ".png"));
        return faults;
    }

    static float Brightness(Picture picture, int column, int row)
    {
        var (width, height) = (picture.Width / 3, picture.Height / 3);
        var sum = 0L;
        for (var y = row * height; y < (row + 1) * height; y++)
            for (var at = (y * picture.Width + column * width) * 4; at < (y * picture.Width + (column + 1) * width) * 4; at += 4)
                sum += picture.Pixels[at] * 3 + picture.Pixels[at + 1] * 6 + picture.Pixels[at + 2];
        return sum / 10f / (width * height);
    }
}
