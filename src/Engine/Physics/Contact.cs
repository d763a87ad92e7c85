namespace Engine.Physics;

/// <summary>
/// Contact between two colliders. The normal points away from <paramref name="Other"/>. <paramref name="Impulse"/> is what the body of
/// <paramref name="Own"/> received along the normal in this step, in newton seconds. <paramref name="Velocity"/> is that of the other body
/// relative to the body of <paramref name="Own"/>, at the point of contact before the collision.
/// </summary>
public readonly record struct Contact(Collider Own, Collider Other, Vector3 Point, Vector3 Normal, Vector3 Impulse, Vector3 Velocity);
