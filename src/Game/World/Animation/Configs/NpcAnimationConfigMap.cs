using Engine.Assets;
using Veyra.Config;

namespace Veyra.World.Animation;

/// The movements of NPCs by key: by the group of the NPC, or by slots.
public sealed class NpcAnimationConfigMap : DataAsset
{
    public Dictionary<ConfigEnum.NpcTransitionKey, NpcAnimationConfig> npcAnimationConfigMap = [];
    public Dictionary<ConfigEnum.NpcTransitionKey, NpcAnimConfig> NewNpcAnimationConfigMap = [];
}
