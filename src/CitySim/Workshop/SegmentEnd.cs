namespace CitySim.Workshop;

/// One end of a custom segment, in the segment's own frame. Its heading points away from the middle.
public sealed class SegmentEnd
{
    public Vector3 Position { get; set; }

    public float Heading { get; set; }

    /// Into the segment, and out of it.
    public int LanesIn { get; set; } = 1;

    public int LanesOut { get; set; } = 1;

    public bool HasCrosswalk { get; set; } = true;

    /// How many lanes may turn.
    public int LeftTurns { get; set; } = 1;

    public int RightTurns { get; set; } = 1;

    public bool MayTurnBack { get; set; }
}
