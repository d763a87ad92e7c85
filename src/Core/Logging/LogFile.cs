using System.Text;

namespace Core.Logging;

/// <summary>
/// Writes lines to a file at once, so that a crash can't lose them. If the disk is full or the folder is missing, lines are lost but
/// nothing fails. Thread-safe.
/// </summary>
sealed class LogFile : IDisposable
{
    readonly Lock gate = new();
    StreamWriter? writer;

    public LogFile(string path)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            // Without a buffer, the operating system gets each line at once.
            writer = new StreamWriter(new FileStream(path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete,
                bufferSize: 0), new UTF8Encoding(false), 65536);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Print($"The log file can't be opened: {exception.Message}");
        }
    }

    public void Write(ReadOnlySpan<char> line)
    {
        lock (gate)
            try
            {
                writer?.WriteLine(line);
                writer?.Flush();
            }
            catch (IOException)
            {
            }
    }

    public void Dispose()
    {
        lock (gate)
        {
            writer?.Dispose();
            writer = null;
        }
    }
}
