namespace Veyra.Server.World;

/// <summary>Items on the city's ground that one role has dropped. Role 0 has all others, and the opened crates.</summary>
sealed record LeftThings(List<LyingItem> Lying, List<OpenedThing> Opened);
