namespace Veyra.World.Player;

/// <summary>Size in metres of the capsule that a character occupies.</summary>
public readonly record struct CapsuleInfo(float height, float radius)
{
    public static readonly CapsuleInfo Standard = new(2, 0.5f);
}
