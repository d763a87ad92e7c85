namespace CitySim.Roads;

/// Where another path crosses, on the segment that begins at this point of the path.
public record struct IntersectPathInfo(int IntersectedPathIndex, Vector3 IntersectPosition, int LocalNodeIndex);
