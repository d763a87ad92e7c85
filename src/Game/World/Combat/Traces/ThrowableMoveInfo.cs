using System.Numerics;

namespace Veyra.World.Combat;

/// <summary>The progress of one flight along a trace. Several flights can share a trace.</summary>
public sealed class ThrowableMoveInfo
{
    public Vector3 Position, Target, OriginPosition;

    /// <summary>Direction at the launch, as a unit vector.</summary>
    public Vector3 OriginDirection = Vector3.UnitZ;

    public Quaternion Rotation = Quaternion.Identity;

    /// <summary>Seconds since the launch.</summary>
    public float Duration;

    /// <summary>Length of the current frame in seconds.</summary>
    public float DeltaTime;

    /// <summary>Centre of a spiral around a curve; null before the first frame.</summary>
    internal Vector3? Center;

    internal float Travelled;

    /// <summary>Begins a new flight. The direction is a unit vector.</summary>
    internal void Launch(Vector3 from, Vector3 direction)
    {
        (Position, OriginPosition, OriginDirection, Rotation) = (from, from, direction, Angles.Looking(direction, Vector3.UnitY));
        (Target, Center, Duration, Travelled) = (default, null, 0, 0);
    }

    /// <summary>Current direction, as a unit vector.</summary>
    internal Vector3 Heading => Vector3.Transform(Vector3.UnitZ, Rotation);
}
