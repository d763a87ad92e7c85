namespace Core;

/// <summary>The folder with the player's preferences, logs and login. The program sets it before anything else runs.</summary>
public static class DataFolder
{
    public static string Path { get; set; } = System.IO.Path.Combine(System.IO.Path.GetTempPath(), $"veyra-{Environment.ProcessId}");

    /// <summary>Reason for which the player's own folder can't be used and another one has replaced it, or null.</summary>
    public static string? Fault { get; set; }
}
