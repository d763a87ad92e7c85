namespace CitySim.Crowd;

/// How one takes a seat: he walks to the point before it, turns round, sits down, and gets up again.
static class SeatedPose
{
    /// Metres from the middle of the seat to where one stands. There the feet stay.
    internal const float BeforeSeat = 0.43f;

    /// Seconds. Changing is from standing to sitting, or back.
    internal const float Turning = 0.8f, Changing = 0.8f, GettingUp = 1;

    /// Seconds in which somebody is on his feet whom something frightens.
    internal const double LeapingUp = 0.4;

    /// How far down he is, as his pose shows it.
    internal static float DownAt(double now, in StateComponent state)
    {
        var share = Math.Clamp((float)Math.Min(now - state.Since - Turning, state.Until - now - GettingUp + Changing) / Changing, 0, 1);
        return share * share * (3 - 2 * share);
    }
}
