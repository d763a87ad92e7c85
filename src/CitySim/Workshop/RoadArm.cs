namespace CitySim.Workshop;

/// <summary>A road at a crossroad: its direction away from the crossroad, and the number of lanes in and out.</summary>
public readonly record struct RoadArm(Vector2 Direction, int LanesIn, int LanesOut)
{
    /// <summary>Number of lanes, counted from the middle of the road, that may turn left.</summary>
    public int LeftTurns { get; init; } = 1;

    /// <summary>Whether lanes that may turn left lead nowhere else, if the road has other lanes.</summary>
    public bool HasLeftLanes { get; init; }

    /// <summary>Number of lanes, counted from the kerb, that may turn right.</summary>
    public int RightTurns { get; init; } = 1;
}
