using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>The inside of a player's home.</summary>
sealed class Home(Universe universe, SceneKey key) : Room(universe, key)
{
    internal override SceneTypeProto Type => new()
        { SceneType = Kind, PossessionInfo = new PossessionSceneProto { OwnerRole = Key.Owner, HouseCfgId = Key.Which } };

    /// <summary>Value of Garages' counter of changes at which the garage was last updated.</summary>
    internal int Arranged { get; set; }
}
