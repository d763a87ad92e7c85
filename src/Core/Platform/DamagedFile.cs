namespace Core;

public static class DamagedFile
{
    /// <summary>Renames an unreadable file so that a new one can be written without losing it. Returns the new path.</summary>
    public static string KeepAside(string file)
    {
        var aside = $"{file}.damaged";
        try
        {
            File.Move(file, aside, overwrite: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return file;
        }
        return aside;
    }
}
