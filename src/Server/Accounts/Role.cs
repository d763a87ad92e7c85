using System.Numerics;
using Veyra.Server.World;

namespace Veyra.Server.Accounts;

/// <summary>A character of an account, as it is stored. Gender is 1 for men and 2 for women.</summary>
public sealed record Role(ulong Id, ulong AccountId, string Name, int Gender)
{
    public int Model { get; init; } = 1;

    public (int Age, int Tone) Voice { get; init; }

    /// <summary>Slot and item of each part of the outfit.</summary>
    public (int Part, int Item)[] Parts { get; init; } = [];

    /// <summary>False until the player has entered the city for the first time.</summary>
    public bool HasArrived { get; init; }

    /// <summary>The scene in which the player was last.</summary>
    public SceneKey Scene { get; init; } = new(City.Here);

    /// <summary>Last position in <see cref="Scene"/>.</summary>
    public Vector3 Place { get; init; }

    public Vector3 Turn { get; init; }

    /// <summary>Position in the city to which the player returns from another scene.</summary>
    public Vector3 LeftCityAt { get; init; }
}
