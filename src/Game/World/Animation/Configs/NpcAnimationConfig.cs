using Engine.Animation;
using Engine.Assets;
using Veyra.Config;

namespace Veyra.World.Animation;

/// One movement as each group of people does it.
public sealed class NpcAnimationConfig : DataAsset
{
    public Dictionary<ConfigEnum.NpcAnimGroup, Transition> npcTransitions = [];
    public Dictionary<ConfigEnum.NpcAnimGroup, TimelineAsset> npcTimelines = [];
}
