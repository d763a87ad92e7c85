namespace Engine.Physics;

/// <summary>
/// Contact between two colliders. The normal points away from the other one. <paramref name="Impulse"/> is the impulse that the own body
/// received along the normal in this step, in newton seconds. <paramref name="Velocity"/> is the other's velocity relative to the own body
/// at this point before the collision.
/// </summary>
public readonly record struct Contact(Collider Own, Collider Other, Vector3 Point, Vector3 Normal, Vector3 Impulse, Vector3 Velocity);
