namespace Core.Logging;

static class LogFolder
{
    /// Names begin with the time of their start, so the first in order are the oldest. Not all write it with the same signs.
    public static void KeepNewest(string folder, int count)
    {
        if (!Directory.Exists(folder))
            return;
        var files = Directory.GetFiles(folder);
        Array.Sort(Array.ConvertAll(files, static file => Path.GetFileName(file).Replace('_', '-')), files, StringComparer.Ordinal);
        foreach (var file in files.AsSpan(0, Math.Max(0, files.Length - count)))
            try
            {
                File.Delete(file);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Log.Print($"An old log stays: {exception.Message}");
            }
    }
}
