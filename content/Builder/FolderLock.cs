namespace Content;

/// <summary>Lets only one program at a time write into a folder.</summary>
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
