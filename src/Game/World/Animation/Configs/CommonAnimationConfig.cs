using Engine.Animation;
using Engine.Assets;

namespace Veyra.World.Animation;

/// What anybody can play, by name.
public sealed class CommonAnimationConfig : DataAsset
{
    public Dictionary<string, Transition> transitions = [];
}
