using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>The inside of a player's home.</summary>
sealed class Home(Universe universe, SceneKey key) : Room(universe, key)
{
    internal override SceneTypeProto Type => new()
        { SceneType = Kind, PossessionInfo = new PossessionSceneProto { OwnerRole = Key.Owner, HouseCfgId = Key.Which } };

    /// <summary>
    /// Number of changes to players' vehicles (see <see cref="Garages.Arrange"/>) when this home's garage was last updated.
    /// </summary>
    internal int Arranged { get; set; }
}
