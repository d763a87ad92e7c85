namespace CitySim.Crowd;

/// <summary>A later node on the way of a person whom the game has sent somewhere.</summary>
public struct NodeSequenceElement(int node)
{
    public int Node = node;
}
