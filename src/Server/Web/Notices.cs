namespace Veyra.Server.Web;

/// <summary>
/// Content of notices.json, which the server's owner edits and the server reads again after each change. Null texts count as empty.
/// </summary>
sealed record Notices
{
    /// <summary>
    /// Newest version of the client. Older ones recommend an update; those below OldestVersionCode can't play without it.
    /// </summary>
    public string LatestVersion { get; init => field = value ?? ""; } = "1.0.0";

    public int LatestVersionCode { get; init; } = 1;

    public int OldestVersionCode { get; init; } = 1;

    /// <summary>
    /// True if clients play with the files that they were shipped with, instead of downloading newer ones from this server.
    /// </summary>
    public bool ClosesDownloads { get; init; } = true;

    /// <summary>Text over the login screen. Empty for none.</summary>
    public string Announcement { get; init => field = value ?? ""; } = "";

    /// <summary>Text that runs across the screen during the game.</summary>
    public string Marquee { get; init => field = value ?? ""; } = "";

    /// <summary>News of the city by language: en-US, zh-CN or zh-TW.</summary>
    public Dictionary<string, News> News { get; init => field = value ?? []; } = [];

    /// <summary>Reason for which the city is closed. Empty while it is open.</summary>
    public string Closed { get; init => field = value ?? ""; } = "";
}
