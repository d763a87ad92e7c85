namespace Veyra.World.Player;

/// The room that somebody takes, in metres.
public readonly record struct CapsuleInfo(float height, float radius)
{
    public static readonly CapsuleInfo Standard = new(2, 0.5f);
}
