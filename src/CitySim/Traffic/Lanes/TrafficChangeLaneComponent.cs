namespace CitySim.Traffic.Lanes;

/// <summary>State of a lane change. Distances are in metres from the start of the new lane.</summary>
public struct TrafficChangeLaneComponent : IComponent
{
    /// <summary>Share of the length of a lane change on which the car is in both lanes.</summary>
    const float InBothLanes = 0.75f;

    /// <summary>Half the length in metres of a usual car.</summary>
    const float Usual = 2.5f;

    /// <summary>
    /// Metres by which a vehicle leaves the old lane later for each metre of half its length beyond <see cref="Usual"/>, because its rear
    /// follows slowly.
    /// </summary>
    const float Drag = 2.5f;

    /// <summary>Game time in seconds at which the driver considers another lane again; infinity if the car never changes lanes.</summary>
    public double CheckTimeStamp;

    /// <summary>Game time since which the car indicates.</summary>
    public double Since;

    /// <summary>Lane that the car wants to enter, while it waits for a gap.</summary>
    public int TargetPathGlobalIndex;

    /// <summary>Direction of the change; positive is to the right.</summary>
    public float Side;

    /// <summary>Lane that the car is leaving, or -1 if it hasn't begun to move over.</summary>
    public int SourcePath;

    /// <summary>Value to add to a distance on the new lane to get the one on the old lane.</summary>
    public float Shift;

    /// <summary>Range of distances on which the car moves over.</summary>
    public float Start, End;

    /// <summary>Distance on the old lane at which a vehicle that must change stops to wait for a gap; 0 for all others.</summary>
    public float WaitsAt;

    public readonly bool IsInBothLanes(float progress, float halfLength = Usual) =>
        SourcePath >= 0 && progress < float.Lerp(Start, End, InBothLanes) + Later(halfLength);

    /// <summary>Returns whether the whole vehicle is in the new lane.</summary>
    public readonly bool IsOver(float progress, float halfLength) => progress > End + Later(halfLength);

    /// <summary>Returns the share of the sideways movement that remains at this distance, from 1 to 0.</summary>
    public readonly float Left(float progress)
    {
        var done = Math.Clamp((progress - Start) / MathF.Max(End - Start, 1), 0, 1);
        return 1 - done * done * (3 - 2 * done);
    }

    static float Later(float halfLength) => Drag * MathF.Max(0, halfLength - Usual);
}
