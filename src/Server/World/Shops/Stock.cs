namespace Veyra.Server.World;

/// <summary>The stored goods of a shop. FilledAt is the Unix time in seconds at which they were last renewed.</summary>
sealed record Stock(long FilledAt, StockedGood[] Goods);
