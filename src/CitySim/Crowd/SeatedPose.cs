namespace CitySim.Crowd;

/// How one takes a seat: he walks to the point before it, turns round, sits down, and gets up again.
static class SeatedPose
{
    /// Metres from the middle of the seat to where one stands.
    internal const float BeforeSeat = 0.55f;

    /// Seconds.
    internal const float Turning = 0.8f, GettingUp = 1;
}
