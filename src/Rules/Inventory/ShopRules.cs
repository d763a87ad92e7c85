namespace Veyra.Rules.Inventory;

/// <summary>How much shops sell.</summary>
public static class ShopRules
{
    /// <summary>The number of pieces that stands for a good that is never sold out, and the most pieces in one order.</summary>
    public const int Plenty = 999, MostPieces = 999;
}
