namespace Veyra.Rules.Player;

/// <summary>Limits for what a client reports about its player.</summary>
public static class UploadLimits
{
    /// <summary>Maximum number of hits, crashes, falls and shots in one message, which covers a tenth of a second.</summary>
    public const int Records = 50;
}
