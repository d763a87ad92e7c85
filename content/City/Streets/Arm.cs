namespace City.Streets;

/// A road as seen from one of its ends.
sealed class Arm(Junction junction, Road road, bool isStart)
{
    internal Junction Junction { get; } = junction;

    internal Road Road { get; } = road;

    internal bool IsStart { get; } = isStart;

    internal Arm Other => IsStart ? Road.End : Road.Start;

    /// Away from the junction.
    internal Vector2 Direction { get; } = Vector2.Normalize(isStart ? road.Points[1] - road.Points[0] : road.Points[^2] - road.Points[^1]);

    /// From the junction's middle to where the neighbours' kerbs cross.
    internal float KerbCut { get; set; }

    /// From the junction's middle to the stop line.
    internal float StopCut => KerbCut + (HasCrosswalk ? 5.5f : 1);

    internal bool HasCrosswalk => Junction.Arms.Count > 2;

    /// Counter-clockwise from x.
    internal float Angle => MathF.Atan2(Direction.Y, Direction.X);
}
