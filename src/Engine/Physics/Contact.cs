namespace Engine.Physics;

/// Two colliders touch. The normal points out of the other one, the impulse is what we got along it in this step, in newton seconds,
/// and the velocity is the other's as seen from here, at this point and before they met.
public readonly record struct Contact(Collider Own, Collider Other, Vector3 Point, Vector3 Normal, Vector3 Impulse, Vector3 Velocity);
