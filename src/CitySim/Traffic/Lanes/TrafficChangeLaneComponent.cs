namespace CitySim.Traffic.Lanes;

/// What a car is about to do with its lane. Metres count from the start of the new one.
public struct TrafficChangeLaneComponent : IComponent
{
    /// When it thinks of another lane again, in seconds of the game.
    public double CheckTimeStamp;

    /// Since when it indicates.
    public double Since;

    /// Onto which it wants, while it waits for a gap.
    public int TargetPathGlobalIndex;

    /// To its right above 0.
    public float Side;

    /// The lane that it leaves, or -1 when it is no longer in it, and what to add there to metres on the new one.
    public int SourcePath;
    public float Shift;

    /// Between these it moves over, gently at both ends.
    public float Start, End;

    /// Metres on its old lane at which a vehicle waits for a gap that has to change; 0 for all others.
    public float WaitsAt;

    public readonly bool IsInBothLanes(float progress) => SourcePath >= 0 && Left(progress) > 0.35f;

    /// How much of the way aside is still before it when it has come so far.
    public readonly float Left(float progress)
    {
        var done = Math.Clamp((progress - Start) / MathF.Max(End - Start, 1), 0, 1);
        return 1 - done * done * (3 - 2 * done);
    }
}
