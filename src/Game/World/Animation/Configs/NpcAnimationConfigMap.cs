using Engine.Assets;
using Veyra.Config;

namespace Veyra.World.Animation;

/// <summary>The animations of NPCs by key, in versions for groups of people or in numbered variants.</summary>
public sealed class NpcAnimationConfigMap : DataAsset
{
    public Dictionary<ConfigEnum.NpcTransitionKey, NpcAnimationConfig> npcAnimationConfigMap = [];
    public Dictionary<ConfigEnum.NpcTransitionKey, NpcAnimConfig> NewNpcAnimationConfigMap = [];
}
