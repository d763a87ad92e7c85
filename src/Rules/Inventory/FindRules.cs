namespace Veyra.Rules.Inventory;

/// <summary>Finds, which are sealed until somebody appraises them.</summary>
public static class FindRules
{
    /// <summary>The flag of finds that can be sealed, and of the scales that appraise them.</summary>
    public const int Sealed = 2010518;
}
