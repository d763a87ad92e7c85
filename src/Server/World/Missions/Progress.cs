namespace Veyra.Server.World;

/// <summary>The level of a role, the experience since it was reached, and all that the role has earned, in whole coins.</summary>
sealed record Progress(int Level = 1, ulong Experience = 0, long Earned = 0);
