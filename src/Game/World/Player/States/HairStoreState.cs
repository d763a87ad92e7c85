using System.Numerics;
using Veyra.Base.Authored;

namespace Veyra.World.Player;

/// He sits down and stays there, until whoever has put him there lets him get up.
[StandIn("weapons, which he puts away meanwhile")]
public sealed class HairStoreState : PlayerStateBase
{
    const string Folder = "Animation/Transitions/Player/Interact/", Down = Folder + "anim_chr_sit_down.asset",
        Sit = Folder + "anim_chr_sit_idle.asset", Look = Folder + "anim_chr_sit_mirror.asset", Up = Folder + "anim_chr_stand_up.asset";

    /// Where he stands before he sits, and afterwards.
    const float BeforeSeat = 0.38f;

    static readonly AnimLayers[] upper =
        [AnimLayers.Arms, AnimLayers.UpperBody, AnimLayers.AdditiveBodyDefault, AnimLayers.AdditiveUpperBody, AnimLayers.AdditiveArms];

    public override void OnEnter()
    {
        SetFree(false);
        // He stands before the seat already.
        Animation.Stop(AnimLayers.Base);
        PlayThenSit(Down);
    }

    /// He turns his head before the mirror.
    public void LookAtHimself()
    {
        if (Animation.IsPlaying(Sit))
            PlayThenSit(Look);
    }

    public void GetUp()
    {
        var seat = Owner.Transform.Position;
        Animation.Play(Up);
        Animation.SetTransitionEndEvent(Up, () =>
        {
            if (States.CurrentState != this || Vector3.Distance(Owner.Transform.Position, seat) > BeforeSeat)
                return;
            Animation.Stop(AnimLayers.Base);
            States.ChangeState<MoveState>();
            Owner.SetPosition(seat + Owner.Transform.Forward * BeforeSeat);
        });
    }

    void PlayThenSit(string movement)
    {
        Animation.Play(movement);
        Animation.SetTransitionEndEvent(movement, () => Animation.Play(Sit));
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
        // The chair is solid, too.
        Owner.Motor.SetCapsuleCollisionsActivation(isFree);
        Owner.Motor.SetGroundSolvingActivation(isFree);
        Owner.Motor.SetMovementCollisionsSolvingActivation(isFree);
    }
}
