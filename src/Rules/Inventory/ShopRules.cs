namespace Veyra.Rules.Inventory;

/// <summary>Limits for purchases in shops.</summary>
public static class ShopRules
{
    /// <summary>Stock that stands for goods which are never sold out.</summary>
    public const int Plenty = 999;

    /// <summary>Most pieces in one order.</summary>
    public const int MostPieces = 999;
}
