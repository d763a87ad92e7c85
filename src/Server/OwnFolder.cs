namespace Veyra.Server;

/// A folder that other users of this machine can't look into.
static class OwnFolder
{
    const UnixFileMode Owner = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    /// One that is there already stays as its owner has set it.
    internal static void Make(string path)
    {
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(path);
        else
            Directory.CreateDirectory(path, Owner);
    }

    /// Also one that is there already.
    internal static void Close(string path)
    {
        Make(path);
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(path, Owner);
    }
}
