using System.Numerics;
using Veyra.Server.World;

namespace Veyra.Server.Accounts;

/// Who an account is in the city. A gender is 1 for men and 2 for women.
public sealed record Role(ulong Id, ulong AccountId, string Name, int Gender)
{
    public int Model { get; init; } = 1;

    public (int Age, int Tone) Voice { get; init; }

    /// Piece and item for each part of the outfit.
    public (int Part, int Item)[] Parts { get; init; } = [];

    /// Whether he has ever been in the city.
    public bool HasArrived { get; init; }

    /// The one in which he is.
    public SceneKey Scene { get; init; } = new(City.Here);

    /// Where he was last in it.
    public Vector3 Place { get; init; }

    public Vector3 Turn { get; init; }

    /// For who is elsewhere.
    public Vector3 LeftCityAt { get; init; }
}
