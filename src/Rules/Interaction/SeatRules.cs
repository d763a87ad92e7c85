namespace Veyra.Rules.Interaction;

/// <summary>Rules for benches and sofas.</summary>
public static class SeatRules
{
    /// <summary>Maximum distance in metres between neighbouring places.</summary>
    public const float Apart = 1.1f;
}
