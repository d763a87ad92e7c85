using Engine.Animation;
using Engine.Assets;
using Veyra.Config;

namespace Veyra.World.Animation;

/// <summary>The animations that belong to the keys in one situation, such as with a certain weapon in hand.</summary>
public sealed class StatusAnimationConfig : DataAsset
{
    public Dictionary<ConfigEnum.TransitionKey, Transition> transitions = [];
    public Dictionary<ConfigEnum.TransitionKey, TimelineAsset> timelines = [];
    public Dictionary<ConfigEnum.NpcTransitionKey, Transition> npcTransitions = [];
    public Dictionary<ConfigEnum.NpcTransitionKey, TimelineAsset> npcTimelines = [];
}
