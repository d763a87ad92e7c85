using System.Globalization;
using System.Text;
using Core.Logging;

namespace Core.Logging.Direct;

/// All that the engine logs from now on, in a file without an extension. The folder keeps the newest five files.
public sealed class FileLog : ILogger
{
    const int MaxLogFileCount = 5;

    readonly StreamWriter logFileStream;

    public FileLog()
    {
        var folder = Directory.CreateDirectory(LogUtility.DirectoryPath);
        var name = DateTime.Now.ToString("yyyy-MM-dd_HH-mm-ss", CultureInfo.InvariantCulture);
        logFileStream = new StreamWriter(Path.Combine(folder.FullName, name), append: false, new UTF8Encoding(false));
        Core.Log.Written += EngineLogCallback;
        LogFolder.KeepNewest(folder.FullName, MaxLogFileCount);
    }

    public LoggerType LoggerType => LoggerType.File;

    /// What is logged while the engine's own log is off, which would else bring it here.
    public void Log(LogLevel level, string file, int fileLine, object message)
    {
        if (!MLog.IsEnabled)
            Write($"[{level}: {DateTime.Now:HH:mm:ss}] [{Path.GetFileNameWithoutExtension(file)}:{fileLine}] {message}");
    }

    public void Dispose()
    {
        Core.Log.Written -= EngineLogCallback;
        lock (logFileStream)
            logFileStream.Dispose();
    }

    void EngineLogCallback(Core.LogLevel type, string logString, Exception? exception) => Write($"[{type}] {logString}");

    void Write(string line)
    {
        lock (logFileStream)
            logFileStream.WriteLine(line);
    }
}
