namespace CitySim.Workshop;

/// <summary>Settings of one road at a roundabout.</summary>
public sealed class RoundaboutEntrance
{
    public EntranceType Type { get; set; }

    /// <summary>Number of lanes in each direction; 0 for as many as the segment's other roads have.</summary>
    public int LaneCount { get; set; }

    /// <summary>Distance from the road's usual place, as a share of the circle.</summary>
    public float Offset { get; set; }
}
