/*
 * Turns the scene's key into what is told of it: whose home it is, and which house.
 */
using Veyra.Protocol;

namespace Veyra.Server.World;

/// Somebody's home, as seen from inside.
sealed class Home(Universe universe, SceneKey key) : Room(universe, key)
{
    internal override SceneTypeProto Type => new()
        { SceneType = Kind, PossessionInfo = new PossessionSceneProto { OwnerRole = Key.Owner, HouseCfgId = Key.Which } };
}
