namespace Core;

/// <summary>A random id that identifies the player's folder. It is created when first needed and then saved.</summary>
public static class DeviceId
{
    static string? value;

    public static string Value => value ??= LoadOrCreate(Path.Combine(DataFolder.Path, "device-id"));

    /// <summary>
    /// Returns the saved id, or a new one if it is missing or damaged. If it can't be saved, it is valid until the game ends.
    /// </summary>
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
            Log.Warning($"The device id can't be saved: {fault.Message}");
        }
        return made;
    }
}
