namespace Engine;

/// <summary>
/// The data folder of one player. It is locked while the game runs, so that two games on the same computer use different folders.
/// </summary>
public sealed class PlayerFolder : IDisposable
{
    readonly FileStream gate;

    PlayerFolder(string path, FileStream gate)
    {
        Path = path;
        this.gate = gate;
    }

    public string Path { get; }

    /// <summary>
    /// Locks the folder of a player, or the first free one if no name is given. Returns null if the named folder is in use.
    /// </summary>
    public static PlayerFolder? Take(string game, string? player = null)
    {
        var root = Environment.GetEnvironmentVariable("XDG_DATA_HOME") is { Length: > 0 } home
            ? home
            : System.IO.Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".local", "share");
        try
        {
            return Find(System.IO.Path.Combine(root, game), player);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            var substitute = Directory.CreateTempSubdirectory(game).FullName;
            Log.Warning($"Nothing can be written in {root}, so this game is kept in {substitute}: {exception.Message}");
            DataFolder.Fault = exception.Message;
            return Find(substitute, player);
        }
    }

    public void Dispose() => gate.Dispose();

    static PlayerFolder? Find(string players, string? player)
    {
        if (player != null)
            return TryLock(System.IO.Path.Combine(players, player));
        for (var number = 1; ; number++)
            if (TryLock(System.IO.Path.Combine(players, $"player{number}")) is { } free)
                return free;
    }

    static PlayerFolder? TryLock(string path)
    {
        Directory.CreateDirectory(path);
        try
        {
            return new PlayerFolder(path,
                new FileStream(System.IO.Path.Combine(path, "in-use"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
        }
        catch (IOException)
        {
            return null;
        }
    }
}
