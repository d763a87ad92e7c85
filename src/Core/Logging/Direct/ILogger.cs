namespace Core.Logging.Direct;

/// <summary>Receives messages with their place in the source code.</summary>
public interface ILogger : IDisposable
{
    LoggerType LoggerType { get; }

    void Log(LogLevel level, string file, int fileLine, object message);
}
