namespace Veyra.Server.World;

/// <summary>Items that one role has dropped in the city or at home. Role 0 has all others, and the opened crates.</summary>
sealed record LeftThings(List<LyingItem> Lying, List<OpenedThing> Opened);
