namespace Veyra.Server.World;

/// <summary>The best times of a role in milliseconds, by mission.</summary>
sealed record BestTimes(Dictionary<int, int> Times);
