using System.Numerics;

namespace Veyra.World.Vehicles;

/// <summary>What one sees of a two-wheeler's suspension: the lower half of its fork, the swing arm of its rear wheel, and the spring above
/// that. Set on its template; its controller calls it after it has placed the wheels.</summary>
public sealed class SuspensionHolder : Component
{
    /// <summary>The lower half of the fork. It slides with the front wheel, beside which it hangs.</summary>
    public Transform? Slider;

    /// <summary>Turns about its own place, which is where the frame holds it.</summary>
    public Transform? Arm;

    /// <summary>Hangs from its own place and is as long as its way to the arm. Its mesh lies along z.</summary>
    public Transform? Spring;

    /// <summary>Where the spring stands on the arm, as the bike sees it at rest.</summary>
    public Vector3 springFoot;

    /// <summary>Degrees by which the fork leans back.</summary>
    public float rake;

    /// <summary>Places of the wheels at rest, as their parents see them, and how far the ground presses them up.</summary>
    public void Follow(Transform front, Vector3 frontRest, Transform rear, Vector3 rearRest, float up)
    {
        // The wheel stays on the fork's line.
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

    /// <summary>Radians about the x axis that turn straight ahead into this way.</summary>
    static float Pitch(Vector3 way) => MathF.Atan2(-way.Y, way.Z);
}
