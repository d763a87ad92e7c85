using Engine;

namespace Veyra.NetModule;

/// Tells one player's folder from another. Made by chance at the first question and then kept.
public static class DeviceId
{
    static string? _value;

    public static string Value => _value ??= LoadOrCreate(Path.Combine(DataFolder.Path, "device-id"));

    static string LoadOrCreate(string file)
    {
        if (File.Exists(file))
            return File.ReadAllText(file);
        var made = Guid.NewGuid().ToString("N");
        Directory.CreateDirectory(DataFolder.Path);
        File.WriteAllText(file, made);
        return made;
    }
}
