namespace Engine.Physics;

/// Where a wheel stands. The normal points up out of the ground, the directions lie on it, the force is that of the spring
/// in newtons. Forward slip is positive when the wheel turns faster than the road passes, sideways slip when it slides right.
public readonly record struct WheelHit(Collider Collider, Vector3 Point, Vector3 Normal, Vector3 Forward, Vector3 Sideways, float Force,
    float ForwardSlip, float SidewaysSlip);
