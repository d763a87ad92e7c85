namespace Veyra.Server;

/// <summary>Creates folders that other users of this machine can't read.</summary>
static class OwnFolder
{
    const UnixFileMode Owner = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    /// <summary>Creates the folder. An existing one keeps its permissions.</summary>
    internal static void Make(string path)
    {
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(path);
        else
            Directory.CreateDirectory(path, Owner);
    }

    /// <summary>Creates the folder, or removes other users' access to an existing one.</summary>
    internal static void Close(string path)
    {
        Make(path);
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(path, Owner);
    }
}
