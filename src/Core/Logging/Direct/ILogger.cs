namespace Core.Logging.Direct;

/// Where messages with their place in the source can go.
public interface ILogger : IDisposable
{
    LoggerType LoggerType { get; }

    void Log(LogLevel level, string file, int fileLine, object message);
}
