namespace Veyra.World.Interaction;

/// <summary>A dead tree that somebody has cut down: its wood lies beside the stump and flies to him.</summary>
public sealed class FelledTree : GatheredTree
{
    protected override (float Lowest, float Highest, float Wide) Crown => (0.5f, 1.1f, 1.4f);
}
