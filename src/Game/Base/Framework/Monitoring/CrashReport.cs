using System.Collections.Concurrent;
using System.Net;
using System.Text;

namespace Veyra.Base.Framework;

/// Faults that end the program, or a task that nobody awaits. Each is written to the player's folder at once, and goes to the
/// server with the next start.
public static class CrashReport
{
    const int LogLines = 100, LongestFault = 30_000, MostWaiting = 20;

    static readonly ConcurrentDictionary<string, string> sceneData = new();
    static readonly HashSet<string> known = [];

    static string Folder => Path.Combine(DataFolder.Path, "Crashes");

    /// From now on nothing is lost.
    public static void Watch()
    {
        AppDomain.CurrentDomain.UnhandledException += static (_, fault) => Keep((Exception)fault.ExceptionObject, "The program has ended");
        TaskScheduler.UnobservedTaskException += static (_, fault) => Keep(fault.Exception, "A task that nobody knows");
        Core.TaskExtensions.Failed += Keep;
    }

    /// What was known of the scene when something in it had failed.
    public static void AddSceneData(string key, string value) => sceneData[key] = value;

    /// The same fault is written once in a start. Any thread.
    public static void Keep(Exception fault, string place)
    {
        lock (known)
        {
            if (!known.Add($"{fault.GetType()} {fault.GetBaseException().StackTrace}"))
                return;
            try
            {
                Directory.CreateDirectory(Folder);
                if (Directory.GetFiles(Folder).Length < MostWaiting)
                    File.WriteAllText(Path.Combine(Folder, $"{DateTime.UtcNow:yyyy-MM-dd_HH-mm-ss}_{known.Count}.txt"),
                        Describe(fault, place));
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Log.Print($"No report of this is kept: {exception.Message}");
            }
        }
    }

    /// What earlier starts have left. What the server doesn't take waits for the next one.
    public static async Task Send()
    {
        if (!Directory.Exists(Folder))
            return;
        foreach (var file in Directory.GetFiles(Folder).Order(StringComparer.Ordinal))
        {
            var answer = await LogUploader.Send("/reports/crashes", await File.ReadAllBytesAsync(file).ConfigureAwait(false))
                .ConfigureAwait(false);
            if (answer is not (HttpStatusCode.OK or HttpStatusCode.RequestEntityTooLarge))
                return;
            File.Delete(file);
        }
    }

    static string Describe(Exception fault, string place)
    {
        var words = $"{place}: {fault}";
        var text = new StringBuilder(words, 0, Math.Min(words.Length, LongestFault), 0).Append("\n\n");
        var player = new Dictionary<string, string>();
        Trace.Info.AddTo(player);
        foreach (var (key, value) in player.Concat(sceneData))
            text.Append($"{key}: {value}\n");
        return text.Append('\n').AppendJoin('\n', MLog.LastLines(LogLines)).ToString();
    }
}
