using System.Numerics;
using Veyra.Base.Authored;

namespace Veyra.World.Player;

/// He sits still, until whoever has put him there lets him get up.
[StandIn("weapons, which he puts away meanwhile")]
public sealed class HairStoreState : PlayerStateBase
{
    const string Sit = "Animation/Transitions/Player/Interact/anim_chr_sit_idle.asset";

    static readonly AnimLayers[] upper =
        [AnimLayers.Arms, AnimLayers.UpperBody, AnimLayers.AdditiveBodyDefault, AnimLayers.AdditiveUpperBody, AnimLayers.AdditiveArms];

    public override void OnEnter()
    {
        SetFree(false);
        Animation.Play(Sit);
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime) => velocity = default;

    public override void OnExit()
    {
        base.OnExit();
        SetFree(true);
    }

    void SetFree(bool isFree)
    {
        foreach (var layer in upper)
            Animation.SetLayerWeight(layer, isFree ? 1 : 0);
        Animation.SetBodyIKWeight(isFree ? 1 : 0);
        States.SetCanOccupyHandsState(isFree);
        Owner.Motor.SetGroundSolvingActivation(isFree);
        Owner.Motor.SetMovementCollisionsSolvingActivation(isFree);
    }
}
