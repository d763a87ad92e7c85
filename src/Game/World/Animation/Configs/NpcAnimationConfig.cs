using Engine.Animation;
using Engine.Assets;
using Veyra.Config;

namespace Veyra.World.Animation;

/// <summary>One NPC animation in the version of each group of people.</summary>
public sealed class NpcAnimationConfig : DataAsset
{
    public Dictionary<ConfigEnum.NpcAnimGroup, Transition> npcTransitions = [];
    public Dictionary<ConfigEnum.NpcAnimGroup, TimelineAsset> npcTimelines = [];
}
