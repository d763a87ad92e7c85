namespace CitySim.Crowd;

/// Where somebody walks to: the point, its node, and the node that he comes from.
public struct DestinationComponent : IComponent
{
    public Vector3 Value;
    public int DestinationNode, PreviousDestinationNode;

    /// Where he looks who stays there, in degrees.
    public float Heading;

    /// Metres from it at which he was nearest; 0 before he has set out.
    public float Nearest;
}
