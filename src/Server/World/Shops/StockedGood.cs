namespace Veyra.Server.World;

/// <summary>A row of the table ShopGood, and how many of it are left.</summary>
sealed record StockedGood(int Good, int Left);
