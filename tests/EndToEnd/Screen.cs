using System.Buffers.Binary;
using System.Diagnostics;
using Engine.Drawing;

namespace EndToEndTests;

/// <summary>A virtual screen with real keys and a real mouse. The X server keeps its picture in a file.</summary>
sealed class Screen : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("screen").FullName;
    readonly Process server;

    public Screen(int width = 1280, int height = 720)
    {
        var start = new ProcessStartInfo("Xvfb",
            ["-displayfd", "1", "-screen", "0", $"{width}x{height}x24", "-fbdir", folder, "-nolisten", "tcp"])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        server = Process.Start(start)!;
        Display = ":" + server.StandardOutput.ReadLine();
    }

    public string Display { get; }

    /// <summary>Sends keys and mouse actions in the language of xdotool, such as "key w" or "mousemove 640 360 click 1".</summary>
    public void Do(string actions)
    {
        using var tool = Process.Start(new ProcessStartInfo("xdotool", actions.Split(' ')) { Environment = { ["DISPLAY"] = Display } })!;
        tool.WaitForExit();
        Assert.Equal(0, tool.ExitCode);
    }

    /// <summary>Returns the number of different colours on a grid of points. An empty screen has 1.</summary>
    public int CountColors() => Look().Distinct().Count();

    /// <summary>Returns the colours on a grid of points.</summary>
    public int[] Look()
    {
        var file = ReadFile();
        var (pixels, width, height, row) = Layout(file);
        var colors = new List<int>();
        for (var y = 0; y < height; y += 16)
            for (var x = 0; x < width; x += 16)
                colors.Add(BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(pixels + y * row + x * 4)) & 0xFFFFFF);
        return [.. colors];
    }

    /// <summary>Returns the share of the grid that clearly differs from an earlier look.</summary>
    public float ChangeSince(int[] then)
    {
        return then.Zip(Look()).Count(static pair => Differ(pair.First, pair.Second)) / (float)then.Length;

        static bool Differ(int a, int b) =>
            Math.Abs((a & 0xFF) - (b & 0xFF)) + Math.Abs((a >> 8 & 0xFF) - (b >> 8 & 0xFF)) + Math.Abs((a >> 16) - (b >> 16)) > 24;
    }

    /// <summary>Saves the screen as a PNG.</summary>
    public void Save(string path)
    {
        var file = ReadFile();
        var (pixels, width, height, row) = Layout(file);
        var colors = new byte[width * height * 4];
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var color = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(pixels + y * row + x * 4));
                BinaryPrimitives.WriteInt32BigEndian(colors.AsSpan((y * width + x) * 4), color << 8 | 0xFF);
            }
        new Picture(width, height, colors).Save(path);
    }

    /// <summary>Returns a pixel's colour as 0xRRGGBB.</summary>
    public int ColorAt(int x, int y)
    {
        var file = ReadFile();
        var (pixels, _, _, row) = Layout(file);
        return BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(pixels + y * row + x * 4)) & 0xFFFFFF;
    }

    public void Dispose()
    {
        server.Kill();
        server.WaitForExit();
        Directory.Delete(folder, recursive: true);
    }

    byte[] ReadFile()
    {
        using var stream = new FileStream(Path.Combine(folder, "Xvfb_screen0"), FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        var file = new byte[stream.Length];
        stream.ReadExactly(file);
        return file;
    }

    /// <summary>Reads the window dump format: a header of big-endian words, a colour table, then rows.</summary>
    static (int Pixels, int Width, int Height, int Row) Layout(byte[] file)
    {
        int Word(int index) => BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(index * 4));
        return (Word(0) + Word(19) * 12, Word(4), Word(5), Word(12));
    }
}
