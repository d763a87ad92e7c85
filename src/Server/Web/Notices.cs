namespace Veyra.Server.Web;

/// What the server's owner says in the file notices.json, which is read anew whenever it has changed. Null there is empty.
sealed record Notices
{
    /// A client with an older version is told to get a new one, below OldestVersionCode before it may play.
    public string LatestVersion { get; init => field = value ?? ""; } = "1.0.0";

    public int LatestVersionCode { get; init; } = 1;

    public int OldestVersionCode { get; init; } = 1;

    /// Whether clients play with the files that they were shipped with, instead of asking this server for newer ones.
    public bool ClosesDownloads { get; init; } = true;

    /// Shown over the login screen; none when empty.
    public string Announcement { get; init => field = value ?? ""; } = "";

    /// Runs across the screen of those who play.
    public string Marquee { get; init => field = value ?? ""; } = "";

    /// What is new in the city, for who plays in en-US, zh-CN or zh-TW.
    public Dictionary<string, News> News { get; init => field = value ?? []; } = [];

    /// Why nobody may come in. Empty when the city is open.
    public string Closed { get; init => field = value ?? ""; } = "";
}
