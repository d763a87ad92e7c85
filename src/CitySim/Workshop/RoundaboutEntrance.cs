namespace CitySim.Workshop;

/// <summary>Settings of one road at a roundabout.</summary>
public sealed class RoundaboutEntrance
{
    public EntranceType Type { get; set; }

    /// <summary>Number of lanes in each direction; 0 for as many as the segment's other roads have.</summary>
    public int LaneCount { get; set; }

    /// <summary>Distance from the road's usual place, as a share of the circle.</summary>
    public float Offset { get; set; }

    /// <summary>Distance in metres by which the road begins farther out than the others.</summary>
    public float AdditiveOffset { get; set; }

    /// <summary>Angle in degrees by which the road is turned.</summary>
    public float AdditiveRotation { get; set; }

    /// <summary>Width in metres between both driving directions; 0 for that of the segment's other roads.</summary>
    public float DividerWidth { get; set; }
}
