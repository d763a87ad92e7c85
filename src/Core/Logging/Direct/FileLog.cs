using System.Globalization;
using Core.Logging;

namespace Core.Logging.Direct;

/// <summary>Writes everything that the engine logs to a file without an extension. The folder keeps the five newest files.</summary>
public sealed class FileLog : ILogger
{
    const int MaxLogFileCount = 5;

    readonly LogFile logFile;

    public FileLog()
    {
        var name = DateTime.Now.ToString("yyyy-MM-dd_HH-mm-ss", CultureInfo.InvariantCulture);
        logFile = new LogFile(Path.Combine(LogUtility.DirectoryPath, name));
        Core.Log.Written += EngineLogCallback;
        LogFolder.KeepNewest(LogUtility.DirectoryPath, MaxLogFileCount);
    }

    public LoggerType LoggerType => LoggerType.File;

    /// <summary>Writes a message only while the engine's log is disabled; otherwise it arrives here through the engine's log.</summary>
    public void Log(LogLevel level, string file, int fileLine, object message)
    {
        if (!MLog.IsEnabled)
            logFile.Write($"[{level}: {DateTime.Now:HH:mm:ss}] [{Path.GetFileNameWithoutExtension(file)}:{fileLine}] {message}");
    }

    public void Dispose()
    {
        Core.Log.Written -= EngineLogCallback;
        logFile.Dispose();
    }

    void EngineLogCallback(Core.LogLevel type, string logString, Exception? exception) =>
        logFile.Write($"[{type}] {logString}");
}
