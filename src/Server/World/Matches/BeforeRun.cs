namespace Veyra.Server.World;

/// <summary>What a player owned before a loot run that hasn't been settled yet. Null if there is none.</summary>
sealed record BeforeRun(Goods? Goods);
