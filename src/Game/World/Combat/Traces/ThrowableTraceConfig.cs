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

    /// <summary>
    /// Number of people and cars of the streets whom the projectile hits before it ends. Walls always stop it. The server lets a bullet
    /// hurt only one player or neighbour.
    /// </summary>
    public int maxHitCount = 1;

    /// <summary>Effects and sounds that replace the usual ones.</summary>
    public List<HitConfig> hitConfigs = [];

    public List<TraceEffect> traceEffects = [];

    /// <summary>Names of the layers whose walls and things stop the projectile; empty for the usual ones.</summary>
    public List<string> hitLayer = [];

    /// <summary>Names of layers that the projectile flies through.</summary>
    public List<string> permeableLayer = [];

    /// <summary>Mask of the layers that stop the projectile.</summary>
    internal int Solid => field != 0 ? field
        : field = (hitLayer.Count == 0 ? LineOfFire.walls : Layers.Mask([.. hitLayer])) & ~Layers.Mask([.. permeableLayer]);

    /// <summary>Returns the settings for a kind of target; null for the usual effect and sound.</summary>
    public HitConfig? HitOf(TargetType target)
    {
        foreach (var hit in hitConfigs)
            if (hit.targetType == target)
                return hit;
        return null;
    }

    /// <summary>Returns the projectile's next position and rotation.</summary>
    public abstract (Vector3 Position, Quaternion Rotation) NextFrame(ThrowableMoveInfo info);

    protected static Quaternion Look(Vector3 way, Quaternion otherwise) =>
        way.LengthSquared() > 1e-10f ? Angles.Looking(Vector3.Normalize(way), Vector3.UnitY) : otherwise;
}
