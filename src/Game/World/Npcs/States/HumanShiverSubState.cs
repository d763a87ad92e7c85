/*
 * Starts the trembling animation on the base layer without PlayOnce, so this class itself sets no
 * time for its end.
 */
using Veyra.Base.Authored;

namespace Veyra.World.Npcs;

/// <summary>The NPC cowers and trembles.</summary>
public sealed class HumanShiverSubState : HumanSubState
{
    public override void OnEnter()
    {
        base.OnEnter();
        Animation.PlayWithAssetPath("Animation/Transitions/Npc/Male/Move/anim_npc_male_shake.asset", AnimLayers.Base);
    }
}
