namespace Veyra.Server.World;

/// <summary>Stores what a player owned before a loot run that hasn't been settled yet. Goods is null if there is none.</summary>
sealed record BeforeRun(Goods? Goods);
