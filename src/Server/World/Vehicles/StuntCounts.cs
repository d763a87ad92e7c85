namespace Veyra.Server.World;

/// <summary>How often a driver has done what.</summary>
sealed record StuntCounts(int Leaps, int NearMisses, int Exhausts);
