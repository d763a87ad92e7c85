namespace Veyra.World.Npcs;

/// Moves his arms for what he holds in his hand. All else is played by his states.
public sealed class MonsterAnimationComp : AnimationComp;
