namespace Core.Logging;

static class LogFolder
{
    /// <summary>
    /// Deletes all but the newest files. The names begin with the time of creation, partly with different separators, so they can be
    /// sorted.
    /// </summary>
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
                Log.Print($"An old log can't be deleted: {exception.Message}");
            }
    }
}
