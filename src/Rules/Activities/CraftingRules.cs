namespace Veyra.Rules.Activities;

/// <summary>Rules for crafting at a workbench.</summary>
public static class CraftingRules
{
    /// <summary>Most pieces that can be made at once.</summary>
    public const int MostAtOnce = 20;

    /// <summary>Returns the time in seconds to make this many pieces.</summary>
    public static float Time(int pieces) => 2.5f + 0.5f * (pieces - 1);
}
