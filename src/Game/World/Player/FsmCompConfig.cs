using Engine.Assets;

namespace Veyra.World.Player;

/// <summary>Settings of the player's states, by state name.</summary>
public sealed class FsmCompConfig : DataAsset
{
    public Dictionary<string, FsmStateConfig> states = [];
}
