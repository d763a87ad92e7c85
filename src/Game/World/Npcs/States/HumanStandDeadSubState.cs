using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// He lies where he fell. Who comes by later doesn't see him fall again.
public sealed class HumanStandDeadSubState : HumanSubState
{
    public override bool IsDown => true;

    public override void OnEnter()
    {
        base.OnEnter();
        Animation.PlayWithAssetPath(DeadState.Clip, AnimLayers.Base)?.NormalizedTime = Owner.FsmComp.LastState is NpcState.None or NpcState.Ground ? 1 : 0;
        Owner.Collider.Alive()?.IsTrigger = true;
    }
}
