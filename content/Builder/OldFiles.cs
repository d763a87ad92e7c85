namespace Content;

static class OldFiles
{
    /// <summary>Time for which unused files are kept, because a running game or download may still refer to them.</summary>
    static readonly TimeSpan keep = TimeSpan.FromHours(1);

    public static void Delete(string folder, HashSet<string> current)
    {
        foreach (var file in new DirectoryInfo(folder).EnumerateFiles())
            if (!current.Contains(file.Name) && file.LastWriteTimeUtc < DateTime.UtcNow - keep)
                file.Delete();
    }
}
