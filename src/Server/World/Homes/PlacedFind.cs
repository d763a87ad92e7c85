namespace Veyra.Server.World;

/// <summary>A find on a shelf.</summary>
/// <param name="Place">Counted from 0 in each home.</param>
sealed record PlacedFind(int Place, Heap Find);
