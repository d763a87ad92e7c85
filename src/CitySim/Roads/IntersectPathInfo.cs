namespace CitySim.Roads;

/// <summary>
/// A point where another path crosses this one. LocalNodeIndex is the node of this path at which the crossed segment begins.
/// </summary>
public record struct IntersectPathInfo(int IntersectedPathIndex, Vector3 IntersectPosition, int LocalNodeIndex);
