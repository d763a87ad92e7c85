namespace CitySim.Crowd;

/// <summary>The point to which a person walks, its node, and the node from which the person comes.</summary>
public struct DestinationComponent : IComponent
{
    public Vector3 Value;
    public int DestinationNode, PreviousDestinationNode;

    /// <summary>Direction in degrees in which the person looks when staying there.</summary>
    public float Heading;

    /// <summary>Shortest distance in metres to the destination so far; 0 before the person has set out.</summary>
    public float Nearest;
}
