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

    /// <summary>
    /// Effects and sounds of hits that replace the usual ones. On walls and the ground, the effect is that of the material, and the sound
    /// that of <see cref="TargetType.Ground"/> or else of the material. Things that the server knows have the effect of Ground, too.
    /// </summary>
    public List<HitConfig> hitConfigs = [];

    /// <summary>Effects and sounds that a person who is hit shows besides those of the hit. They move along with the person.</summary>
    public List<HitConfig> extraHitConfigs = [];

    public InstantaneousBulletInfo instantaneousBulletInfo = new();

    public List<TraceEffect> traceEffects = [];

    /// <summary>Names of the layers whose walls and things stop the projectile; empty for the usual ones.</summary>
    public List<string> hitLayer = [];

    /// <summary>Names of layers that the projectile flies through.</summary>
    public List<string> permeableLayer = [];

    /// <summary>
    /// Names of the layers whose colliders surround characters as a shell. A bullet that has flown into a shell and out again without a hit
    /// ends there, so that it hits nobody behind. Empty for bullets that fly on.
    /// </summary>
    public List<string> outerLayer = [];

    /// <summary>Names of the layers whose colliders a character loses when a bullet that was in the character's shell ends.</summary>
    public List<string> innerLayer = [];

    int? outer, inner;

    /// <summary>Speed in metres per second.</summary>
    internal abstract float Speed { get; }

    /// <summary>True if the projectile turns towards its target on its own.</summary>
    internal virtual bool IsHoming => false;

    /// <summary>Mask of the layers of the shells; 0 if there are none.</summary>
    internal int Outer => outer ??= Layers.Mask([.. outerLayer]);

    /// <summary>Mask of the inner layers, without those of the shells, which characters also need for walking.</summary>
    internal int Inner => inner ??= Layers.Mask([.. innerLayer]) & ~Outer;

    /// <summary>Mask of the layers that stop the projectile.</summary>
    internal int Solid => field != 0 ? field
        : field = (hitLayer.Count == 0 ? LineOfFire.walls : Layers.Mask([.. hitLayer])) & ~Layers.Mask([.. permeableLayer]);

    /// <summary>Returns the projectile's next position and rotation.</summary>
    public abstract (Vector3 Position, Quaternion Rotation) NextFrame(ThrowableMoveInfo info);

    protected static Quaternion Look(Vector3 way, Quaternion otherwise) =>
        way.LengthSquared() > 1e-10f ? Angles.Looking(Vector3.Normalize(way), Vector3.UnitY) : otherwise;
}
