using Veyra.Base.Authored;

namespace Veyra.World.Player;

/// His whole body is busy with something that stands there: he stays where he is put, and nothing pushes him.
public abstract class StillStateBase : PlayerStateBase
{
    static readonly AnimLayers[] upper =
        [AnimLayers.Arms, AnimLayers.UpperBody, AnimLayers.AdditiveBodyDefault, AnimLayers.AdditiveUpperBody, AnimLayers.AdditiveArms];

    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        // Whatever the hands do later raises them again by itself.
        foreach (var layer in upper)
            Animation.SetLayerWeight(layer, 0);
        SetFree(false);
    }

    public override void OnExit()
    {
        base.OnExit();
        SetFree(true);
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime) => velocity = default;

    void SetFree(bool isFree)
    {
        Owner.GlobalDataComp.SetIsInInteract(!isFree);
        Animation.SetBodyIKWeight(isFree ? 1 : 0);
        // What he uses is solid, too.
        Owner.Motor.SetCapsuleCollisionsActivation(isFree);
        Owner.Motor.SetGroundSolvingActivation(isFree);
        Owner.Motor.SetMovementCollisionsSolvingActivation(isFree);
    }
}
