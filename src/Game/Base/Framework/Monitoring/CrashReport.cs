using System.Collections.Concurrent;
using System.Net;
using System.Text;

namespace Veyra.Base.Framework;

/// <summary>Saves unhandled exceptions to the player's folder, and sends them to the server at the next start.</summary>
public static class CrashReport
{
    /// <summary>Number of log lines in a report.</summary>
    const int LogLines = 100;

    /// <summary>Maximum length of the exception's text in characters.</summary>
    const int LongestFault = 30_000;

    /// <summary>Maximum number of unsent reports. Further ones are dropped.</summary>
    const int MostWaiting = 20;

    static readonly ConcurrentDictionary<string, string> sceneData = new();
    static readonly HashSet<string> known = [];

    static string Folder => Path.Combine(DataFolder.Path, "Crashes");

    /// <summary>Starts recording unhandled exceptions.</summary>
    public static void Watch()
    {
        AppDomain.CurrentDomain.UnhandledException +=
            static (_, fault) => Keep((Exception)fault.ExceptionObject, "The program was terminated");
        TaskScheduler.UnobservedTaskException += static (_, fault) => Keep(fault.Exception, "A task that wasn't awaited");
        Core.TaskExtensions.Failed += Keep;
    }

    /// <summary>Adds information about the current scene to later reports.</summary>
    public static void AddSceneData(string key, string value) => sceneData[key] = value;

    /// <summary>Saves a report. The same exception is saved only once per run. Thread-safe.</summary>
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
                Log.Print($"A crash report can't be saved: {exception.Message}");
            }
        }
    }

    /// <summary>Sends the reports of earlier runs. Reports that the server doesn't accept now are kept for the next start.</summary>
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
