namespace Core.Logging.Direct;

public sealed class EngineLog : ILogger
{
    public LoggerType LoggerType => LoggerType.Engine;

    /// <summary>Writes a message to the engine's log. Debug messages are written as errors, so that developers notice their own.</summary>
    public void Log(LogLevel level, string file, int fileLine, object message)
    {
        var text = $"[{Path.GetFileNameWithoutExtension(file)}:{fileLine}] {message}";
        if (level is LogLevel.Error or LogLevel.Debug)
            Core.Log.Error(text);
        else if (level == LogLevel.Warning)
            Core.Log.Warning(text);
        else if (level == LogLevel.Info)
            Core.Log.Info(text);
    }

    public void Dispose() { }
}
