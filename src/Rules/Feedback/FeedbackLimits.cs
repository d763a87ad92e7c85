namespace Veyra.Rules.Feedback;

/// <summary>Limits for reports that players send to the server's owner.</summary>
public static class FeedbackLimits
{
    /// <summary>Maximum number of pictures with one report.</summary>
    public const int Pictures = 6;
}
