namespace Core.Logging.Direct;

/// <summary>
/// Older log interface, which writes directly to the engine's log. Disabled levels are null. In the published game, only errors are
/// enabled.
/// </summary>
public static class MLog
{
    static FileLog? fileLogger;

    /// <summary>Whether the game runs from its sources, where all levels can be enabled.</summary>
    public static bool IsEditor { get; set; }

    public static bool IsEnabled { get; private set; } = true;

    public static LogLevel Level { get; private set; } = LogLevel.All;

    public static Logger? Error => Get(LogLevel.Error);

    public static Logger? Warning => Get(LogLevel.Warning);

    public static Logger? Info => Get(LogLevel.Info);

    public static Logger? Debug => Get(LogLevel.Debug);

    public static void SetLogLevel(LogLevel level) => Level = level;

    /// <summary>Writes the engine's log to a separate file until <see cref="DisableFileLog"/> is called.</summary>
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
