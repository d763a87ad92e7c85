namespace Veyra.Rules.Activities;

/// <summary>Work at a workbench.</summary>
public static class CraftingRules
{
    /// <summary>The most pieces that can be made at once.</summary>
    public const int MostAtOnce = 20;

    /// <summary>Returns the seconds that it takes to make so many pieces.</summary>
    public static float Time(int pieces) => 2.5f + 0.5f * (pieces - 1);
}
