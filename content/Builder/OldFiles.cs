namespace Content;

static class OldFiles
{
    /// A running game or download may still want what an older list names.
    static readonly TimeSpan keep = TimeSpan.FromHours(1);

    public static void Delete(string folder, ICollection<string> current)
    {
        foreach (var file in new DirectoryInfo(folder).EnumerateFiles())
            if (!current.Contains(file.Name) && file.LastWriteTimeUtc < DateTime.UtcNow - keep)
                file.Delete();
    }
}
