using System.Numerics;

namespace Veyra.World.Vehicles;

/// <summary>
/// Moves the visible suspension of a two-wheeler: fork, swing arm and rear spring. Its controller calls it after placing the wheels.
/// </summary>
public sealed class SuspensionHolder : Component
{
    /// <summary>Lower half of the fork, which slides with the front wheel.</summary>
    public Transform? Slider;

    /// <summary>Swing arm. It turns about its own origin.</summary>
    public Transform? Arm;

    /// <summary>Rear spring, which reaches from its origin to the swing arm. Its mesh lies along the z axis.</summary>
    public Transform? Spring;

    /// <summary>Lower end of the spring at rest, in the vehicle's local space.</summary>
    public Vector3 springFoot;

    /// <summary>Angle in degrees by which the fork leans back.</summary>
    public float rake;

    /// <summary>Moves all parts. The rest positions are local, and <paramref name="up"/> is the compression in metres.</summary>
    public void Follow(Transform front, Vector3 frontRest, Transform rear, Vector3 rearRest, float up)
    {
        // The wheel moves along the fork.
        var slide = new Vector3(0, up, -up * MathF.Tan(rake * Angles.ToRadians));
        front.LocalPosition = frontRest + slide;
        Slider?.LocalPosition = slide;
        if (Arm is not { } arm)
            return;
        var turn = Pitch(rear.LocalPosition - arm.LocalPosition) - Pitch(rearRest - arm.LocalPosition);
        arm.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, turn);
        if (Spring is not { } spring)
            return;
        var atRest = springFoot - spring.LocalPosition;
        var now = arm.LocalPosition + Vector3.Transform(springFoot - arm.LocalPosition, arm.LocalRotation) - spring.LocalPosition;
        spring.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, Pitch(now));
        spring.LocalScale = new Vector3(1, 1, now.Length() / atRest.Length());
    }

    /// <summary>Returns the rotation about the x axis, in radians, from straight ahead to this direction.</summary>
    static float Pitch(Vector3 way) => MathF.Atan2(-way.Y, way.Z);
}
