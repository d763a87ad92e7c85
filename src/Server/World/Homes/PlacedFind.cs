namespace Veyra.Server.World;

/// <summary>A find on a shelf.</summary>
/// <param name="Place">Index of the place, counted from 0 in each home.</param>
/// <param name="Find">The find, with the properties that an appraisal has given it.</param>
sealed record PlacedFind(int Place, Heap Find);
