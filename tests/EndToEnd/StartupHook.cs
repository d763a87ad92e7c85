/// <summary>
/// Runs inside the real program when the runtime's environment variable names this assembly. Crashes the program when a test says so.
/// </summary>
static class StartupHook
{
    public const string Cause = "It was made to crash.";

    public static void Initialize() => new Thread(static () =>
    {
        // Waits until the test opens the other end of the pipe.
        File.ReadAllText(Environment.GetEnvironmentVariable("CRASH_WHEN")!);
        throw new InvalidOperationException(Cause);
    }) { IsBackground = true }.Start();
}
