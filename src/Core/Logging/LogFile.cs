using System.Text;

namespace Core.Logging;

/// A file of lines. Each is in it when Write returns, so that a crash can't lose it. One that can't be written is lost, and nothing
/// else: without a folder or room on the disk the game goes on, and so does the log as soon as there is some. Any thread.
sealed class LogFile : IDisposable
{
    readonly Lock gate = new();
    StreamWriter? writer;

    public LogFile(string path)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            // Without a buffer nothing is left for later.
            writer = new StreamWriter(new FileStream(path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete,
                bufferSize: 0), new UTF8Encoding(false), 65536);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Print($"No log is kept: {exception.Message}");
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
