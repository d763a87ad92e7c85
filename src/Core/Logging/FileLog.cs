namespace Core.Logging;

/// <summary>Writes the log file of the current run. The folder keeps the ten newest files.</summary>
sealed class FileLog : IDisposable
{
    const int MaxLogFileCount = 10;

    readonly string path;
    readonly LogFile file;

    public FileLog(string folder)
    {
        path = Path.Combine(folder, $"{DateTime.Now:yyyy-MM-dd_HH-mm-ss}.log");
        file = new LogFile(path);
        LogFolder.KeepNewest(folder, MaxLogFileCount);
    }

    public void Write(ReadOnlySpan<char> line) => file.Write(line);

    /// <summary>Returns up to this many lines from the end of the log.</summary>
    public string[] ReadEnd(int lines)
    {
        const int longest = 1 << 17;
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

    public void Dispose() => file.Dispose();
}
