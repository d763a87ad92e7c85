using System.Runtime.CompilerServices;
using EngineLevel = Core.LogLevel;
using EngineLog = Core.Log;

namespace Core.Logging;

/// <summary>
/// The game's log. Disabled levels are null, so their messages are never built: <c>MLog.Error?.Log(LogModule.Net + "lost after " +
/// seconds);</c>
/// </summary>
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

    /// <summary>Opens the log file of this run. From then on, it also contains the engine's warnings and errors.</summary>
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

    /// <summary>Sets the lowest level that is written. <c>All</c> leaves the levels unchanged.</summary>
    public static void SetLogLevel(LogLevel level)
    {
        lowest = level;
        Refresh();
    }

    /// <summary>Returns the last lines of the log, for players' fault reports.</summary>
    public static string[] LastLines(int count) => file?.ReadEnd(count) ?? [];

    /// <summary>Closes the log file. Later messages are lost.</summary>
    public static void Destroy()
    {
        EngineLog.Written -= OnEngineMessage;
        file?.Dispose();
        file = null;
    }

    /// <summary>Logs a caught exception with its stack trace, through the engine's log.</summary>
    public static void Exception(Exception exception, [CallerMemberName] string place = "")
    {
        if (isEnabled || file == null)
            EngineLog.Exception(exception, place);
    }

    /// <summary>Starts a message with level letter, time of day and module.</summary>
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
