namespace Veyra.Rules.Inventory;

/// <summary>Rules for found treasures, which are sealed until they are appraised.</summary>
public static class FindRules
{
    /// <summary>Flag of treasures that can be sealed, and of the scales that appraise them.</summary>
    public const int Sealed = 2010518;
}
