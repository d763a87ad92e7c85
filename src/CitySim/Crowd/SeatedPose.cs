namespace CitySim.Crowd;

/// <summary>Timing of sitting down: a person walks to the point before the seat, turns round, sits down and later gets up.</summary>
static class SeatedPose
{
    /// <summary>Distance in metres from the middle of the seat to the point before it, where the feet stay.</summary>
    internal const float BeforeSeat = 0.43f;

    /// <summary>Seconds for turning round before the seat.</summary>
    internal const float Turning = 0.8f;

    /// <summary>Seconds of the change between standing and sitting.</summary>
    internal const float Changing = 0.8f;

    /// <summary>Seconds before the end of the stay at which the person starts to get up.</summary>
    internal const float GettingUp = 1;

    /// <summary>Seconds in which a frightened person gets up.</summary>
    internal const double LeapingUp = 0.4;

    /// <summary>Returns how far the person has sat down, from 0 to 1, matching the pose.</summary>
    internal static float DownAt(double now, in StateComponent state)
    {
        var share = Math.Clamp((float)Math.Min(now - state.Since - Turning, state.Until - now - GettingUp + Changing) / Changing, 0, 1);
        return share * share * (3 - 2 * share);
    }
}
