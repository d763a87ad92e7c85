namespace CitySim.Workshop;

/// <summary>A node in the ring of a roundabout.</summary>
public sealed class RingNode
{
    /// <summary>Distance from the node's usual place, as a share of the circle.</summary>
    public float AdditiveCircularPosition { get; set; }
}
