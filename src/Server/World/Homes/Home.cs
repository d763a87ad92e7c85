using Veyra.Protocol;

namespace Veyra.Server.World;

/// Somebody's home, as seen from inside.
sealed class Home(Universe universe, SceneKey key) : Room(universe, key)
{
    internal override SceneTypeProto Type => new()
        { SceneType = Kind, PossessionInfo = new PossessionSceneProto { OwnerRole = Key.Owner, HouseCfgId = Key.Which } };

    /// How far its garage has kept up with what its owner does.
    internal int Arranged { get; set; }
}
