using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// <summary>The NPC lies dead. The fall is skipped if the NPC was dead before it spawned here, or lay on the ground.</summary>
public class HumanStandDeadSubState : HumanSubState
{
    public override bool IsDown => true;

    /// <summary>Address of the movement.</summary>
    protected virtual string Movement => DeadState.Clip;

    protected virtual bool SkipsFall => Owner.FsmComp.LastState is NpcState.None or NpcState.Ground;

    public override void OnEnter()
    {
        base.OnEnter();
        Animation.PlayWithAssetPath(Movement, AnimLayers.Base)?.NormalizedTime = SkipsFall ? 1 : 0;
        Owner.Collider.Alive()?.IsTrigger = true;
    }
}
