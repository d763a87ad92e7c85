namespace Engine.Physics;

/// <summary>
/// Contact of a wheel with the ground. The normal points up, and both directions lie on the ground. <paramref name="Force"/> is the force
/// of the spring in newtons. Forward slip is positive if the wheel turns faster than it rolls, sideways slip if it slides to the right.
/// </summary>
public readonly record struct WheelHit(Collider Collider, Vector3 Point, Vector3 Normal, Vector3 Forward, Vector3 Sideways, float Force,
    float ForwardSlip, float SidewaysSlip);
