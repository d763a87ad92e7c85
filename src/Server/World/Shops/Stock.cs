namespace Veyra.Server.World;

/// <summary>What a shop has since it was filled, at a Unix time in seconds.</summary>
sealed record Stock(long FilledAt, StockedGood[] Goods);
