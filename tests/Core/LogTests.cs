/*
 * Checks what listeners of the log receive, and that logging goes on without an exception when
 * nothing can be written. The second test needs Linux, because it leads the log files and the
 * error console to /dev/full, where writing fails as on a full disk.
 */
namespace CoreTests;

public class LogTests
{
    [Fact]
    public void Listener_gets_level_text_and_exception()
    {
        var seen = new List<string>();
        Log.Written += (level, text, exception) => seen.Add($"{level} {text} {exception?.GetType().Name}");
        Log.Warning("low disk");
        Log.Exception(new IOException("gone"), "Save");
        Assert.Equal(["Warning low disk ", "Exception Save: gone IOException"], seen);
    }

    /// <summary>All log files and the console are on a disk without free space.</summary>
    [Fact]
    public void A_full_disk_only_loses_lines_of_the_log()
    {
        DataFolder.Path = Directory.CreateTempSubdirectory("veyra-tests").FullName;
        var folder = Directory.CreateDirectory(Path.Combine(DataFolder.Path, "Log")).FullName;
        // The names of log files contain the second in which they are made. Links for the next 60
        // seconds in three name formats catch the files whenever the loggers open them.
        for (var second = 0; second < 60; second++)
            foreach (var name in new[] { "yyyy-MM-dd_HH-mm-ss", "yyyy-MM-dd_HH-mm-ss'.log'", "yyyy_MM_dd_HH_mm_ss'.log'" })
                File.CreateSymbolicLink(Path.Combine(folder, DateTime.Now.AddSeconds(second).ToString(name)), "/dev/full");
        var console = Console.Error;
        // Without a buffer and with AutoFlush, an error appears at the write itself and not at
        // some later flush.
        using var full = new StreamWriter(new FileStream("/dev/full", FileMode.Open, FileAccess.Write, FileShare.ReadWrite, 0))
            { AutoFlush = true };
        Console.SetError(full);
        try
        {
            Log.Warning("Nobody listens yet.");
            Core.Logging.MLog.Init(true, Core.Logging.LogLevel.Info);
            Core.Logging.Direct.MLog.EnableFileLog();
            Core.Logging.Direct.LogUtility.Initialize(isUseLogOnText: true);
            Log.Error("All listen.");
            Core.Logging.MLog.Info?.Log(LogModule.Start + "The game begins.");
            Core.Logging.Direct.LogUtility.ApplicationQuit();
            Core.Logging.MLog.Destroy();
            // Proves that the device really refuses to write; otherwise the test could pass
            // without having tested anything.
            Assert.Throws<IOException>(() => full.Write("It is really full."));
        }
        finally
        {
            // The error console belongs to the whole process, so it must be restored even if an
            // assertion fails.
            Console.SetError(console);
        }
        Directory.Delete(DataFolder.Path, recursive: true);
    }
}
