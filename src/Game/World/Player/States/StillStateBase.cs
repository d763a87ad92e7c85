using Veyra.Base.Authored;

namespace Veyra.World.Player;

/// <summary>Base of states in which the player is busy with a fixed object. The player's collisions are disabled.</summary>
public abstract class StillStateBase : PlayerStateBase
{
    static readonly AnimLayers[] upper =
        [AnimLayers.Arms, AnimLayers.UpperBody, AnimLayers.AdditiveBodyDefault, AnimLayers.AdditiveUpperBody, AnimLayers.AdditiveArms];

    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        // Hides the animations of the upper body. Later actions of the hands raise the weights of these layers again.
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
        // The object is solid and would push the player away.
        Owner.Motor.SetCapsuleCollisionsActivation(isFree);
        Owner.Motor.SetGroundSolvingActivation(isFree);
        Owner.Motor.SetMovementCollisionsSolvingActivation(isFree);
    }
}
