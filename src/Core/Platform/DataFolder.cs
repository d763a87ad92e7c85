namespace Core;

/// The folder of the player who plays: preferences, logs, the login. Chosen by the program before anything else runs.
public static class DataFolder
{
    public static string Path { get; set; } = System.IO.Path.Combine(System.IO.Path.GetTempPath(), $"veyra-{Environment.ProcessId}");

    /// Why the player's own folder can't be used, and another has taken its place. Null when all is well.
    public static string? Fault { get; set; }
}
