namespace Veyra.Server.World;

/// <summary>Number of stunts that a driver has done so far.</summary>
sealed record StuntCounts(int Leaps, int NearMisses, int Exhausts);
