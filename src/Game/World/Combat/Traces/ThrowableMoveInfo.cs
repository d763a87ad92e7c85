using System.Numerics;

namespace Veyra.World.Combat;

/// <summary>How far one flight along a trace has come. Several flights may share the trace.</summary>
public sealed class ThrowableMoveInfo
{
    public Vector3 Position, Target, OriginPosition;

    /// <summary>Where it was launched; a unit vector.</summary>
    public Vector3 OriginDirection = Vector3.UnitZ;

    public Quaternion Rotation = Quaternion.Identity;

    /// <summary>Seconds since the launch, and of this frame.</summary>
    public float Duration, DeltaTime;

    /// <summary>The middle of a spiral that follows a curve, and the metres that it has come. Null before its first frame.</summary>
    internal Vector3? Center;

    internal float Travelled;

    /// <summary>Where it points; a unit vector.</summary>
    internal Vector3 Heading => Vector3.Transform(Vector3.UnitZ, Rotation);
}
