using System.Diagnostics;
using Xunit;

namespace PicturesTests;

/// <summary>
/// Draws a small scene and compares it with the accepted picture, which has the name of the class. To see the scene in a window: ./test
/// --show NAME.
/// </summary>
public abstract class PictureTest
{
    /// <summary>Difference of a colour value, of 255, from which a pixel counts as changed.</summary>
    const int Noticeable = 16;

    const int SmallWidth = 320, SmallHeight = 180;

    readonly List<string> errors = [];

    /// <summary>Seconds for which the scene runs before the picture is taken.</summary>
    protected virtual float Seconds => 0.5f;

    /// <summary>
    /// Number of pixels, of 1,000, that may differ. Graphics drivers differ a little at edges; in a living street each rounding moves
    /// people and cars.
    /// </summary>
    protected virtual int Tolerated => 5;

    protected Camera Camera { get; private set; } = null!;

    protected abstract void Build();

    protected virtual Picture Take()
    {
        Stage.Pass(Seconds);
        return Graphics.Read();
    }

    [Fact]
    public void The_picture_matches_the_accepted_one()
    {
        Log.Written += (level, text, exception) =>
        {
            Console.WriteLine($"{level}: {text} {exception}");
            if (level >= Core.LogLevel.Error)
                errors.Add(text);
        };
        Stage.Open();
        BuildScene();
        var picture = Take();
        Console.WriteLine($"{GetType().Name}: {Graphics.Counters}");
        Compare(picture);
        Assert.Empty(errors);
        Assert.Equal(0, Graphics.Counters.Placeholders);
    }

    /// <summary>
    /// Prints how long a frame takes, from the scene to the last pixel, how much work it is for all cores together, and how much it
    /// allocates.
    /// </summary>
    internal void Measure(params string[] presets)
    {
        const int frames = 300;
        foreach (var quality in Quality.Presets)
        {
            if (presets.Length > 0 && !presets.Contains(quality.Name))
                continue;
            Graphics.Quality = quality;
            Stage.Open();
            BuildScene();
            Stage.Run(seconds: 2);
            Stage.Settle();
            var times = new double[frames];
            var work = Environment.CpuUsage.TotalTime;
            var allocated = GC.GetAllocatedBytesForCurrentThread();
            for (var frame = 0; frame < frames; frame++)
            {
                var start = Stopwatch.GetTimestamp();
                Stage.Step();
                times[frame] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            }
            allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
            work = Environment.CpuUsage.TotalTime - work;
            Array.Sort(times);
            Console.WriteLine($"{GetType().Name}, {quality.Name}: median {times[frames / 2]:0.0} ms, best {times[0]:0.0} ms, "
                + $"work {work.TotalMilliseconds / frames:0} ms, {allocated} bytes allocated in {frames} frames; {Graphics.Counters}");
        }
    }

    /// <summary>Saves the picture without comparing it.</summary>
    internal void Save(string file)
    {
        Stage.Open();
        BuildScene();
        Take().Save(file);
    }

    internal void Show() => Stage.Show(GetType().Name, BuildScene);

    private protected void BuildScene()
    {
        Camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        LookFrom(new Vector3(4, 3, -6), new Vector3(0, 0.8f, 0));
        Build();
    }

    protected void LookFrom(Vector3 eye, Vector3 target)
    {
        Camera.Transform.Position = eye;
        Camera.Transform.LookAt(target);
    }

    protected static MeshRenderer Show(MeshData mesh, Vector3 position = default, Material? material = null)
    {
        var renderer = new SceneObject("shown").Add<MeshRenderer>();
        renderer.Mesh = new Mesh(mesh);
        renderer.Material = material ?? Material.Standard;
        renderer.Transform.Position = position;
        return renderer;
    }

    protected static void ShowGround(float size = 60, int color = 0xD6C5AC) => Show(new MeshBuilder().AddQuad(
        new Vector3(-size, 0, -size), new Vector3(-size, 0, size), new Vector3(size, 0, size), new Vector3(size, 0, -size),
        Color32.Rgb(color)).ToMesh());

    void Compare(Picture picture)
    {
        var name = GetType().Name;
        var root = FindRoot();
        var folder = Path.Combine(root, "artifacts/pictures", name);
        var small = picture.Resized(SmallWidth, SmallHeight);
        picture.Save(Path.Combine(folder, "large.png"));
        small.Save(Path.Combine(folder, "new.png"));
        var acceptedPath = Path.Combine(root, "tests/Pictures/Accepted", $"{name}.png");
        if (!File.Exists(acceptedPath))
            Assert.Fail($"No picture of '{name}' is accepted yet. Look at {folder}/large.png, then: ./test --accept {name}");

        var accepted = Picture.Load(acceptedPath);
        var difference = new byte[small.Pixels.Length];
        var count = 0;
        for (var i = 0; i < difference.Length; i += 4)
        {
            var largest = 0;
            for (var channel = i; channel < i + 3; channel++)
            {
                var distance = Math.Abs(small.Pixels[channel] - accepted.Pixels[channel]);
                largest = Math.Max(largest, distance);
                difference[channel] = (byte)Math.Min(distance * 4, 255);
            }
            difference[i + 3] = 255;
            if (largest >= Noticeable)
                count++;
        }
        var share = count * 1000f / (SmallWidth * SmallHeight);
        if (share <= Tolerated)
            return;
        SideBySide(accepted.Pixels, small.Pixels, difference).Save(Path.Combine(folder, "difference.png"));
        Assert.Fail($"'{name}' differs from its accepted picture in {share / 10:0.0} % of the pixels, "
            + $"more than {Tolerated / 10f:0.0} %. Look at {folder}/difference.png; if it is better now: ./test --accept {name}");
    }

    static Picture SideBySide(params byte[][] pictures)
    {
        const int row = SmallWidth * 4;
        var pixels = new byte[row * SmallHeight * pictures.Length];
        for (var y = 0; y < SmallHeight; y++)
            for (var i = 0; i < pictures.Length; i++)
                pictures[i].AsSpan(y * row, row).CopyTo(pixels.AsSpan((y * pictures.Length + i) * row));
        return new Picture(SmallWidth * pictures.Length, SmallHeight, pixels);
    }

    /// <summary>
    /// Brings the content up to date, unless ./test has done so, and returns its folder. Missing pictures are faults, except for the
    /// programs that take them.
    /// </summary>
    internal static string BuildContent(bool takesPictures = false)
    {
        var root = FindRoot();
        var built = Path.Combine(FindRoot(), "artifacts/content");
        var build = new Content.ContentBuild(Path.Combine(root, "content"), built, Content.Menu.Steps, Content.Menu.Recipes);
        if (Environment.GetEnvironmentVariable("CONTENT_IS_BUILT") != null)
        {
            build.DefineLayers();
            return built;
        }
        build.Run();
        Assert.DoesNotContain(build.Faults, fault => !takesPictures
            || !fault.Text.EndsWith(".webp'", StringComparison.Ordinal) && !fault.Text.EndsWith(".jpg'", StringComparison.Ordinal));
        return built;
    }

    internal static string FindRoot()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Veyra.slnx")))
            folder = Path.GetDirectoryName(folder) ?? throw new DirectoryNotFoundException("Run the tests from the project's folder.");
        return folder;
    }
}
