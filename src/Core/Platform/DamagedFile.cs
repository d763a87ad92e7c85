namespace Core;

public static class DamagedFile
{
    /// Moves a file that can't be read out of the way of a new one, so that nothing is lost. Says where it lies now.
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
