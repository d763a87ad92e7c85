using Veyra.Base.Authored;

namespace Veyra.World.Npcs;

/// Cowers and trembles.
public sealed class HumanShiverSubState : HumanSubState
{
    public override void OnEnter()
    {
        base.OnEnter();
        Animation.PlayWithAssetPath("Animation/Transitions/Npc/Male/Move/anim_npc_male_shake.asset", AnimLayers.Base);
    }
}
