using System.Diagnostics;

namespace EndToEndTests;

/// The real program on a screen of its own, with a new player's data.
sealed class RunningGame : IDisposable
{
    static readonly string root = FindRoot();

    readonly string data = Directory.CreateTempSubdirectory("player").FullName;
    readonly Process program;

    public RunningGame(params string[] options) : this("Desktop/release/veyra", options) { }

    RunningGame(string name, string[] options)
    {
        using (var builder = Process.Start(Path.Combine(root, "artifacts/bin/Builder/release/Builder")))
            builder.WaitForExit();
        program = Process.Start(new ProcessStartInfo(Path.Combine(root, "artifacts/bin", name), options)
        {
            Environment = { ["DISPLAY"] = Screen.Display, ["XDG_DATA_HOME"] = data, ["SDL_VIDEO_DRIVER"] = "x11" },
        })!;
    }

    /// Only what a picture test shows.
    public static RunningGame Show(string picture) => new("PicturesTests/release/PicturesTests", ["--show", picture]);

    public Screen Screen { get; } = new();

    /// Fails with these words when it doesn't come true in time, or when the game ends before.
    public void WaitUntil(string what, Func<bool> isTrue, double seconds = 60)
    {
        var start = Stopwatch.GetTimestamp();
        while (!isTrue())
        {
            Assert.False(program.HasExited, $"The game ended before {what}.");
            Assert.True(Stopwatch.GetElapsedTime(start).TotalSeconds < seconds, $"Never seen in {seconds} s: {what}.");
            program.WaitForExit(100);
        }
    }

    public int WaitForExit()
    {
        Assert.True(program.WaitForExit(TimeSpan.FromSeconds(20)), "The game doesn't end.");
        return program.ExitCode;
    }

    public string[] Log() => [.. Directory.GetFiles(data, "*.log", SearchOption.AllDirectories).SelectMany(File.ReadLines)];

    public void Dispose()
    {
        if (!program.HasExited)
            program.Kill();
        program.WaitForExit();
        Screen.Dispose();
        Directory.Delete(data, recursive: true);
    }

    static string FindRoot()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Veyra.slnx")))
            folder = Path.GetDirectoryName(folder) ?? throw new DirectoryNotFoundException("Run the tests from the project's folder.");
        return folder;
    }
}
