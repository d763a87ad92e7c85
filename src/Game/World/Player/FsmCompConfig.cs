using Engine.Assets;

namespace Veyra.World.Player;

/// The settings of the player's states, by their names.
public sealed class FsmCompConfig : DataAsset
{
    public Dictionary<string, FsmStateConfig> states = [];
}
