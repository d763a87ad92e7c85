using System.Diagnostics;
using System.Text;

namespace EndToEndTests;

/// <summary>Runs the real program on a virtual screen, with the data of a new player.</summary>
sealed class RunningGame : IDisposable
{
    internal static readonly string Root = FindRoot();

    readonly string data;
    readonly bool isDataOwn;
    readonly string[] olderLogs;
    readonly Process program;

    readonly StringBuilder errors = new();

    /// <summary>
    /// Brings the content up to date, unless ./test has done so, with the packages from which server and game read their tables.
    /// </summary>
    internal static void BuildContent()
    {
        if (Environment.GetEnvironmentVariable("CONTENT_IS_BUILT") != null)
            return;
        using var builder = Process.Start(Path.Combine(Root, "artifacts/bin/Builder/release/Builder"));
        builder.WaitForExit();
    }

    /// <summary>
    /// Starts the game. Options and environment are written as in a shell, without quotes. With the data of an earlier start the player is
    /// known.
    /// </summary>
    public RunningGame(string options = "", string environment = "", string? data = null)
        : this("publish/Desktop/release/veyra", options, environment, data) { }

    RunningGame(string name, string options, string environment, string? data)
    {
        isDataOwn = data == null;
        this.data = data ?? Directory.CreateTempSubdirectory("player").FullName;
        olderLogs = LogFiles();
        BuildContent();
        var start = new ProcessStartInfo(Path.Combine(Root, "artifacts", name), options)
        {
            Environment = { ["DISPLAY"] = Screen.Display, ["XDG_DATA_HOME"] = this.data, ["SDL_VIDEO_DRIVER"] = "x11" },
            RedirectStandardError = true,
        };
        foreach (var setting in environment.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            start.Environment[setting.Split('=')[0]] = setting.Split('=')[1];
        program = Process.Start(start)!;
        program.ErrorDataReceived += (_, line) => errors.AppendLine(line.Data);
        program.BeginErrorReadLine();
    }

    /// <summary>Starts the program of the picture tests, which shows the scene of one picture.</summary>
    public static RunningGame Show(string picture) => new("bin/PicturesTests/release/PicturesTests", $"--show {picture}", "", null);

    public Screen Screen { get; } = new();

    /// <summary>
    /// Waits until the condition is true. Fails with these words after the limit, or if the game ends before. The limit is generous: on a
    /// busy machine, too, only a fault takes this long.
    /// </summary>
    public void WaitUntil(string what, Func<bool> isTrue, double seconds = 180)
    {
        var start = Stopwatch.GetTimestamp();
        while (!isTrue())
        {
            Assert.False(program.HasExited, $"The game ended before {what}.");
            Assert.True(Stopwatch.GetElapsedTime(start).TotalSeconds < seconds, $"After {seconds} s there is still no sign of {what}.");
            program.WaitForExit(100);
        }
    }

    /// <summary>Lets the game run for some seconds.</summary>
    public void Let(double seconds) => Assert.False(program.WaitForExit(TimeSpan.FromSeconds(seconds)), "The game has ended.");

    public int WaitForExit()
    {
        Assert.True(program.WaitForExit(TimeSpan.FromSeconds(180)), "The game doesn't exit.");
        program.WaitForExit(); // Waits for the rest of the output.
        return program.ExitCode;
    }

    /// <summary>The program's messages in the terminal. Complete when the program has ended.</summary>
    public string Errors => errors.ToString();

    /// <summary>Returns the lines of the log since this start.</summary>
    public string[] Log() => [.. LogFiles().Except(olderLogs).SelectMany(File.ReadLines)];

    string[] LogFiles() => Directory.GetFiles(data, "*.log", SearchOption.AllDirectories);

    public void Dispose()
    {
        if (!program.HasExited)
            program.Kill();
        program.WaitForExit();
        Screen.Dispose();
        if (isDataOwn)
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
