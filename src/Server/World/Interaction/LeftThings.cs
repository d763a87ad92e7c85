namespace Veyra.Server.World;

/// <summary>What of the city's ground and crates isn't as it was in the beginning, because of one role or of nobody.</summary>
sealed record LeftThings(List<LyingItem> Lying, List<OpenedThing> Opened);
