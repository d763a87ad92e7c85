namespace Content;

/// One at a time writes into a folder, also between programs.
static class FolderLock
{
    internal const string FileName = "lock";

    internal static FileStream Take(string folder)
    {
        var file = Path.Combine(folder, FileName);
        while (true)
            try
            {
                return new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (File.Exists(file))
            {
                Thread.Sleep(50);
            }
    }
}
