namespace CitySim.Workshop;

/// <summary>One end of a custom segment, in its local space. The heading points away from the middle.</summary>
public sealed class SegmentEnd
{
    public Vector3 Position { get; set; }

    public float Heading { get; set; }

    /// <summary>Number of lanes that lead into the segment.</summary>
    public int LanesIn { get; set; } = 1;

    /// <summary>Number of lanes that lead out of the segment.</summary>
    public int LanesOut { get; set; } = 1;

    public bool HasCrosswalk { get; set; } = true;

    /// <summary>Number of lanes that may turn left.</summary>
    public int LeftTurns { get; set; } = 1;

    /// <summary>Number of lanes that may turn right.</summary>
    public int RightTurns { get; set; } = 1;

    public bool MayTurnBack { get; set; }

    /// <summary>Width in metres between both driving directions; 0 for that of the segment.</summary>
    public float DividerWidth { get; set; }

    /// <summary>Ways across the segment from this end. Without any, they follow from the lanes.</summary>
    public List<PathData> Paths { get; set; } = [];
}
