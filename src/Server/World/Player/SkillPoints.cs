namespace Veyra.Server.World;

/// <summary>The stored skills of a role, by row of the table GrowthAttribute.</summary>
sealed record SkillPoints(Dictionary<int, double> Values);
