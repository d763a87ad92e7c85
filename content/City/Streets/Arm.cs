namespace City.Streets;

/// <summary>A road as seen from one of its ends.</summary>
sealed class Arm(Junction junction, Road road, bool isStart)
{
    internal Junction Junction { get; } = junction;

    internal Road Road { get; } = road;

    internal bool IsStart { get; } = isStart;

    internal Arm Other => IsStart ? Road.End : Road.Start;

    /// <summary>Direction of the road, away from the junction.</summary>
    internal Vector2 Direction { get; } = Vector2.Normalize(isStart ? road.Points[1] - road.Points[0] : road.Points[^2] - road.Points[^1]);

    /// <summary>Distance in metres from the junction's middle to the point where the kerbs of neighbouring arms cross.</summary>
    internal float KerbCut { get; set; }

    /// <summary>Distance in metres from the junction's middle to the stop line.</summary>
    internal float StopCut => KerbCut + (HasCrosswalk ? 5.5f : 1);

    internal bool HasCrosswalk => Junction.Arms.Count > 2;

    /// <summary>Angle of the direction in radians, counter-clockwise from x.</summary>
    internal float Angle => MathF.Atan2(Direction.Y, Direction.X);
}
