using Engine.Animation;
using Engine.Assets;

namespace Veyra.World.Animation;

/// <summary>All animations that are played by name.</summary>
public sealed class CommonAnimationConfig : DataAsset
{
    public Dictionary<string, Transition> transitions = [];
}
