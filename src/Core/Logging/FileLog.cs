using System.Text;

namespace Core.Logging;

/// The log file of this start, one line after the other. The folder keeps the newest ten.
sealed class FileLog : IDisposable
{
    const int MaxLogFileCount = 10;

    readonly object gate = new();
    readonly string? path;
    StreamWriter? writer;

    /// Without a file when the folder can't be written: the game starts all the same.
    public FileLog(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            path = Path.Combine(folder, $"{DateTime.Now:yyyy-MM-dd_HH-mm-ss}.log");
            var stream = new FileStream(path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete);
            writer = new StreamWriter(stream, new UTF8Encoding(false), 65536);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"No log is kept: {exception.Message}");
            return;
        }
        LogFolder.KeepNewest(folder, MaxLogFileCount);
    }

    /// The line is in the file when this returns, so that a crash can't lose it.
    public void Write(ReadOnlySpan<char> line)
    {
        lock (gate)
            try
            {
                writer?.WriteLine(line);
                writer?.Flush();
            }
            catch (IOException exception)
            {
                Console.Error.WriteLine($"The log ends here: {exception.Message}");
                writer = null;
            }
    }

    /// What was written last, at most so many lines.
    public string[] ReadEnd(int lines)
    {
        const int longest = 1 << 17;
        if (path == null)
            return [];
        try
        {
            using var stream = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
            stream.Position = Math.Max(0, stream.Length - longest);
            return [.. new StreamReader(stream).ReadToEnd().TrimEnd().Split('\n').TakeLast(lines)];
        }
        catch (IOException fault)
        {
            return [$"The log can't be read: {fault.Message}"];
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
