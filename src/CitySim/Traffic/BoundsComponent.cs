namespace CitySim.Traffic;

/// The box around something, in its own space. Extents are half its size.
public struct BoundsComponent(Vector3 center, Vector3 extents) : IComponent
{
    public Vector3 Center = center, Extents = extents;
}
