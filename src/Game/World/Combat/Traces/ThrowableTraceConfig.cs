using System.Numerics;
using Engine.Assets;

namespace Veyra.World.Combat;

/// How something that was fired flies.
public abstract class ThrowableTraceConfig : DataAsset
{
    /// Seconds, and metres round it within which it meets somebody.
    public float lifeTime = 1, monitoringRadius = 0.02f;

    /// <summary>Its next place, and where it points then.</summary>
    public abstract (Vector3 Position, Quaternion Rotation) NextFrame(ThrowableMoveInfo info);

    protected static Quaternion Look(Vector3 way, Quaternion otherwise) =>
        way.LengthSquared() > 1e-10f ? Angles.Looking(Vector3.Normalize(way), Vector3.UnitY) : otherwise;
}
