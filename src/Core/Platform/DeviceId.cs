namespace Core;

/// Tells one player's folder from another. Made by chance at the first question and then kept.
public static class DeviceId
{
    static string? value;

    public static string Value => value ??= LoadOrCreate(Path.Combine(DataFolder.Path, "device-id"));

    /// A damaged one is made anew. On a full disk it holds until the game ends.
    static string LoadOrCreate(string file)
    {
        var made = Guid.NewGuid().ToString("N");
        try
        {
            if (File.Exists(file) && Guid.TryParseExact(File.ReadAllText(file), "N", out var known))
                return known.ToString("N");
            Directory.CreateDirectory(DataFolder.Path);
            File.WriteAllText(file, made);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The device's id isn't kept: {fault.Message}");
        }
        return made;
    }
}
