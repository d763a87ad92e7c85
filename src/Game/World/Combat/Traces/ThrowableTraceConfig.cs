using System.Numerics;
using Engine.Assets;

namespace Veyra.World.Combat;

/// <summary>Defines how a projectile flies.</summary>
public abstract class ThrowableTraceConfig : DataAsset
{
    /// <summary>Seconds until the projectile disappears.</summary>
    public float lifeTime = 1;

    /// <summary>Radius in metres within which the projectile hits a character.</summary>
    public float monitoringRadius = 0.02f;

    /// <summary>Returns the projectile's next position and rotation.</summary>
    public abstract (Vector3 Position, Quaternion Rotation) NextFrame(ThrowableMoveInfo info);

    protected static Quaternion Look(Vector3 way, Quaternion otherwise) =>
        way.LengthSquared() > 1e-10f ? Angles.Looking(Vector3.Normalize(way), Vector3.UnitY) : otherwise;
}
