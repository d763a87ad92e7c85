namespace Veyra.World.Interaction;

/// <summary>A dead tree that a player has felled. Its wood flies from beside the stump to the player.</summary>
public sealed class FelledTree : GatheredTree
{
    protected override (float Lowest, float Highest, float Wide) Crown => (0.5f, 1.1f, 1.4f);
}
