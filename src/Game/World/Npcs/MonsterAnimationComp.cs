namespace Veyra.World.Npcs;

/// <summary>Animates the arms of an NPC that holds an item. The NPC's states play everything else.</summary>
public sealed class MonsterAnimationComp : AnimationComp;
