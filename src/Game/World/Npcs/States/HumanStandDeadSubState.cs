using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// <summary>The NPC lies dead. The fall is skipped if the NPC was dead before it spawned here, or lay on the ground.</summary>
public sealed class HumanStandDeadSubState : HumanSubState
{
    public override bool IsDown => true;

    public override void OnEnter()
    {
        base.OnEnter();
        var liesAlready = Owner.FsmComp.LastState is NpcState.None or NpcState.Ground;
        Animation.PlayWithAssetPath(DeadState.Clip, AnimLayers.Base)?.NormalizedTime = liesAlready ? 1 : 0;
        Owner.Collider.Alive()?.IsTrigger = true;
    }
}
