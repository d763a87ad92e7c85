namespace Veyra.Server.World;

/// <summary>A stored article: the row of the table ShopGood, and how many are left.</summary>
sealed record StockedGood(int Good, int Left);
