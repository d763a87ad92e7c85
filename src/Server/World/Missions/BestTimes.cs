namespace Veyra.Server.World;

/// <summary>The milliseconds that a role has needed at best, by mission.</summary>
sealed record BestTimes(Dictionary<int, int> Times);
