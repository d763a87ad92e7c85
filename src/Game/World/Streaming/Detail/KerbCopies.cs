namespace Veyra.World.Streaming;

/// Vehicles that belong at a kerb also stand in its tile, for who is too far away to have them, or hasn't got them yet.
public static class KerbCopies
{
    /// The numbers of those that are there themselves, or elsewhere.
    public static HashSet<int> Hidden { get; } = [];
}
