namespace CitySim.Workshop;

/// The end of a road at a crossroad: which way it leads from there, and how many lanes come in and go out.
public readonly record struct RoadArm(Vector2 Direction, int LanesIn, int LanesOut)
{
    /// So many lanes next to the middle may turn left, and so many at the kerb right.
    public int LeftTurns { get; init; } = 1;

    public int RightTurns { get; init; } = 1;
}
