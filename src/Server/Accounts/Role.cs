using System.Numerics;

namespace Veyra.Server.Accounts;

/// Who an account is in the city.
public sealed record Role(ulong Id, ulong AccountId, string Name, int Gender)
{
    /// Piece and item for each part of the outfit.
    public (int Part, int Item)[] Parts { get; init; } = [];

    /// Where he was last.
    public Vector3 Place { get; init; }

    public Vector3 Turn { get; init; }
}
