namespace CitySim.Traffic;

/// <summary>Bounding box of an entity in its local space. Extents are half its size.</summary>
public struct BoundsComponent(Vector3 center, Vector3 extents) : IComponent
{
    public Vector3 Center = center, Extents = extents;
}
