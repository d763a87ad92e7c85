namespace Core.Logging.Direct;

/// The older way to log: straight to the engine's log. A level that is off has no logger. In the game only errors have one.
public static class MLog
{
    static FileLog? fileLogger;

    /// Where the game runs from its sources, all levels can be had.
    public static bool IsEditor { get; set; }

    public static bool IsEnabled { get; private set; } = true;

    public static LogLevel Level { get; private set; } = LogLevel.All;

    public static Logger? Error => Get(LogLevel.Error);

    public static Logger? Warning => Get(LogLevel.Warning);

    public static Logger? Info => Get(LogLevel.Info);

    public static Logger? Debug => Get(LogLevel.Debug);

    public static void SetLogLevel(LogLevel level) => Level = level;

    /// Writes what the engine logs into a file of its own, until it is disabled.
    public static void EnableFileLog() => fileLogger ??= new FileLog();

    public static void DisableFileLog()
    {
        fileLogger?.Dispose();
        fileLogger = null;
    }

    public static void Enable() => IsEnabled = true;

    public static void Disable() => IsEnabled = false;

    public static bool IsLevel(LogLevel level) => Level >= level;

    public static void Exception(Exception exception)
    {
        if (IsEnabled)
            Core.Log.Exception(exception);
    }

    static Logger? Get(LogLevel level) => IsLevel(level) && IsEnabled && (level == LogLevel.Error || IsEditor) ? new Logger(level) : null;

    public readonly struct Logger(LogLevel level)
    {
        public void Log(object? message)
        {
            if (!IsEnabled || !IsLevel(level))
                return;
            var text = message?.ToString() ?? "null";
            if (level == LogLevel.Error)
                Core.Log.Error(text);
            else if (level == LogLevel.Warning)
                Core.Log.Warning(text);
            else
                Core.Log.Info(text);
        }
    }
}
