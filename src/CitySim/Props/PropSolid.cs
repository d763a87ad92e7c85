namespace CitySim.Props;

/// A box, or an upright capsule when it has a radius, from the foot of its thing.
public readonly record struct PropSolid(Vector3 Center, Vector3 Size, float Radius);
