using CitySim.Roads.Records;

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

    /// <summary>Whether the road has pavements.</summary>
    public bool HasPedestrianNodes { get; set; } = true;

    [ShowIf(nameof(HasPedestrianNodes))]
    public bool HasCrosswalk { get; set; } = true;

    /// <summary>Whether the crosswalk has a place and size of its own, instead of those of the segment.</summary>
    [ShowIf(nameof(HasCrosswalk))]
    public bool UniqueCrossWalkOffset { get; set; }

    /// <summary>
    /// Offset in metres of the ends of the crosswalk: from the kerb onto the pavement, upwards, and away from the crossroad.
    /// </summary>
    [ShowIf(nameof(UniqueCrossWalkOffset))]
    public Vector3 CrosswalkOffset { get; set; } = Vector3.UnitX;

    /// <summary>Shape of the area at each end of the crosswalk to which people walk.</summary>
    [ShowIf(nameof(UniqueCrossWalkOffset))]
    public NodeShape CrosswalkShapeType { get; set; }

    /// <summary>Half the width of the crosswalk in metres.</summary>
    [ShowIf(nameof(UniqueCrossWalkOffset))]
    public float CrosswalkWidth { get; set; } = 1;

    /// <summary>Half the length in metres of the area at each end of the crosswalk. Only used for rectangles.</summary>
    [ShowIf(nameof(UniqueCrossWalkOffset))]
    public float CrosswalkHeight { get; set; } = 1;

    /// <summary>Number of lanes that may turn left.</summary>
    public int LeftTurns { get; set; } = 1;

    /// <summary>Number of lanes that may turn right.</summary>
    public int RightTurns { get; set; } = 1;

    public bool MayTurnBack { get; set; }

    /// <summary>Width in metres of the road's lanes; 0 for that of the segment.</summary>
    public float LaneWidth { get; set; }

    /// <summary>Width in metres between both driving directions; 0 for that of the segment.</summary>
    public float DividerWidth { get; set; }

    /// <summary>Ways across the segment from this end. Without any, they follow from the lanes.</summary>
    public List<PathData> Paths { get; set; } = [];

    /// <summary>The settings of the crosswalk, if it has its own.</summary>
    internal CrosswalkSettings? Crosswalk => UniqueCrossWalkOffset
        ? new CrosswalkSettings(CrosswalkOffset, CrosswalkShapeType, CrosswalkWidth, CrosswalkHeight) : null;
}
