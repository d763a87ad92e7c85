using Engine;

/// The runtime calls it inside the game when its environment names this program.
static class StartupHook
{
    /// Of the environment: when the game was started, by the machine's clock.
    internal const string Started = "VEYRA_STARTED";

    public static void Initialize()
    {
        // The builder and the compiler inherit the environment, too.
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
