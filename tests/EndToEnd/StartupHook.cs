/// The runtime calls it inside the real program when its environment says so. When the test says so, the program ends in a fault.
static class StartupHook
{
    public const string Cause = "It was made to crash.";

    public static void Initialize() => new Thread(static () =>
    {
        // Waits for somebody at the other end.
        File.ReadAllText(Environment.GetEnvironmentVariable("CRASH_WHEN")!);
        throw new InvalidOperationException(Cause);
    }) { IsBackground = true }.Start();
}
