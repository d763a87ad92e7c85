namespace CitySim.Props;

/// <summary>A collider of a street object, relative to its foot: a box, or an upright capsule if the radius isn't 0.</summary>
public readonly record struct PropSolid(Vector3 Center, Vector3 Size, float Radius);
