using Engine;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld.PlayerFsm;

/// He could be helped up by a teammate who still stands. Without one he gives up, and dies.
[StandIn("teammates, who come with loot runs: until then he never waits")]
public sealed class NearDeadState : PlayerStateBase
{
    public override void OnUpdate(float deltaTime)
    {
        NetCmd.GiveUpRevival(new RevivalReq { Entity = Owner.NetId });
        States.ChangeState<DeadState>();
    }
}
