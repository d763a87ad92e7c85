using Engine;

/// <summary>Runs inside the game: the runtime calls it if the environment names this program.</summary>
static class StartupHook
{
    /// <summary>Name of the environment variable with the time at which the game was started.</summary>
    internal const string Started = "VEYRA_STARTED";

    public static void Initialize()
    {
        // The builder and the compiler inherit the environment, too, so the name of the program is checked.
        if (Path.GetFileName(Environment.ProcessPath) == "veyra" && Environment.GetEnvironmentVariable(Started) is { } time)
            new Thread(() => Join(long.Parse(time))) { IsBackground = true }.Start();
    }

    static void Join(long started)
    {
        while (GameLoop.Current?.MainThread == null)
            Thread.Sleep(1);
        GameLoop.Current.MainThread.Post(_ => new TestPlayer(started).Play().Forget(), null);
    }
}
