namespace CitySim.Crowd;

/// A place on the way of somebody who was sent somewhere, after the one to which he walks now.
public struct NodeSequenceElement(int node)
{
    public int Node = node;
}
