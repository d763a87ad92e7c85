namespace Engine;

/// The folder of the player who plays: preferences, logs, the login. Chosen by the program before anything else runs.
public static class DataFolder
{
    public static string Path { get; set; } = System.IO.Path.Combine(System.IO.Path.GetTempPath(), $"veyra-{Environment.ProcessId}");
}
