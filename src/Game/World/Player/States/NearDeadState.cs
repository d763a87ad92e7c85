using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.World.Player;

/// He lies where he fell and could be helped up. With nobody there to do it he gives up, and the server lets him die.
[StandIn("teammates, who come with loot runs: until then he always gives up")]
public sealed class NearDeadState : PlayerStateBase
{
    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        Animation.SetBodyIKWeight(0);
        Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
        Animation.Play(DeadState.Clip);
        Animation.SetNormalizedTime(DeadState.Clip, 0);
        InputManager.EnterMode<NearDeadMode>();
        if (NetManager.IsConnected)
            NetCmd.GiveUpRevival(new RevivalReq { Entity = Owner.NetId });
    }

    public override void OnUpdate(float deltaTime)
    {
        if (DataManager.Player?.RevivalData is not { DeadStamp: not 0 })
            States.ChangeState<MoveState>();
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime) => velocity *= 1 - DeadState.Friction;

    public override void OnExit()
    {
        base.OnExit();
        Animation.SetBodyIKWeight(1);
        InputManager.ExitMode<NearDeadMode>();
    }
}
