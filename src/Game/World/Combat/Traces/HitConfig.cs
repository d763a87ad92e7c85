namespace Veyra.World.Combat;

/// <summary>Effect and sound of a projectile that hits a kind of target. Both are optional.</summary>
public sealed class HitConfig
{
    public TargetType targetType;

    /// <summary>Path of the effect, which flies off the surface.</summary>
    public string hitEffect = "";

    /// <summary>Name of the sound.</summary>
    public string hitAudio = "";
}
