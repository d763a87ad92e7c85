namespace Core;

/// <summary>The log of the engine and its libraries. The game's own log listens to <see cref="Written"/>.</summary>
public static class Log
{
    public static event Action<LogLevel, string, Exception?>? Written;

    public static void Info(string text) => Write(LogLevel.Info, text);

    public static void Warning(string text) => Write(LogLevel.Warning, text);

    public static void Error(string text) => Write(LogLevel.Error, text);

    public static void Exception(Exception exception, string place = "") =>
        Write(LogLevel.Exception, place.Length == 0 ? exception.Message : $"{place}: {exception.Message}", exception);

    static void Write(LogLevel level, string text, Exception? exception = null)
    {
        if (Written is { } listeners)
            listeners(level, text, exception);
        else
            Print($"{DateTime.Now:yyyy-MM-dd HH:mm:ss.fff} {level}: {text}{(exception == null ? "" : $"\n{exception}")}");
    }

    /// <summary>Writes a line to the console. If the console can't accept it, the line is lost.</summary>
    public static void Print(string line)
    {
        try
        {
            Console.Error.WriteLine(line);
        }
        catch (IOException)
        {
        }
    }
}
