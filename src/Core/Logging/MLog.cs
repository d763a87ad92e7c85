using System.Runtime.CompilerServices;
using EngineLevel = Core.LogLevel;
using EngineLog = Core.Log;

namespace Core.Logging;

/// The game's log. A level that is off has no logger, so its messages are never built:
/// MLog.Error?.Log(LogModule.Net + "lost after " + seconds);
public sealed class MLog
{
    const string LevelLetters = "DIWE";

    static FileLog? file;
    static bool isEnabled;
    static LogLevel lowest;

    public static DebugLogger? Debug { get; private set; }

    public static InfoLogger? Info { get; private set; }

    public static WarningLogger? Warning { get; private set; }

    public static ErrorLogger? Error { get; private set; }

    /// Opens the file of this start. From then on the engine's warnings and errors stand in it too.
    public static void Init(bool enabled, LogLevel level)
    {
        if (file == null)
        {
            file = new FileLog(Path.Combine(DataFolder.Path, "Log"));
            EngineLog.Written += OnEngineMessage;
        }
        isEnabled = enabled;
        SetLogLevel(level);
    }

    public static void Active(bool enabled)
    {
        isEnabled = enabled;
        Refresh();
    }

    /// The lowest level that is written. All leaves the levels as they are.
    public static void SetLogLevel(LogLevel level)
    {
        lowest = level;
        Refresh();
    }

    /// The last lines of this start, for who reports a fault.
    public static string[] LastLines(int count) => file?.ReadEnd(count) ?? [];

    /// What is logged afterwards is lost.
    public static void Destroy()
    {
        EngineLog.Written -= OnEngineMessage;
        file?.Dispose();
        file = null;
    }

    /// A fault that was caught: goes to the engine's log, and from there into the file with its stack trace.
    public static void Exception(Exception exception, [CallerMemberName] string place = "")
    {
        if (isEnabled || file == null)
            EngineLog.Exception(exception, place);
    }

    /// Starts a message: level letter, time of day, module.
    public static LogStr Module(string module) => LogStr.Alloc()
        .Append('I')
        .AppendFormatted(DateTime.Now, "HH:mm:ss:fff")
        .Append(" [").Append(module).Append("] ");

    static void Write(LogLevel level, LogStr message)
    {
        message.Set(0, LevelLetters[(int)level]);
        file?.Write(message.ToSpan());
    }

    static void Refresh()
    {
        if (isEnabled && lowest > LogLevel.Error)
            return;
        Debug = isEnabled && lowest <= LogLevel.Debug ? new DebugLogger() : null;
        Info = isEnabled && lowest <= LogLevel.Info ? new InfoLogger() : null;
        Warning = isEnabled && lowest <= LogLevel.Warning ? new WarningLogger() : null;
        Error = isEnabled ? new ErrorLogger() : null;
    }

    static void OnEngineMessage(EngineLevel level, string text, Exception? exception)
    {
        if (level == EngineLevel.Info)
            return;
        var message = Module("Engine").Append('[').Append(level.ToString()).Append("] ").Append(text);
        if (exception != null)
            message.Append(Environment.NewLine).Append("StackTrace: ").Append(exception.ToString());
        Write(level == EngineLevel.Warning ? LogLevel.Warning : LogLevel.Error, message);
    }

    public sealed class DebugLogger
    {
        public void Log(LogStr messages) => Write(LogLevel.Debug, messages);
    }

    public sealed class InfoLogger
    {
        public void Log(LogStr messages) => Write(LogLevel.Info, messages);
    }

    public sealed class WarningLogger
    {
        public void Log(LogStr messages) => Write(LogLevel.Warning, messages);
    }

    public sealed class ErrorLogger
    {
        public void Log(LogStr messages) => Write(LogLevel.Error, messages);
    }
}
