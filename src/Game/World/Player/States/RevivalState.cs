using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.World.Player;

/// Helps somebody up, for as long as the server says so.
public sealed class RevivalState : PlayerStateBase
{
    public const string Clip = "Animation/Transitions/Player/Aid/anim_chr_aid_revive.asset";

    public override void OnEnter()
    {
        States.SetCanOccupyHandsState(false);
        Input.SetCanOpenPhone(false);
        Animation.SetBodyIKWeight(0);
        Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
        Animation.Play(Clip);
        InputManager.EnterMode<RevivalMode>();
    }

    public override void OnUpdate(float deltaTime)
    {
        if (DataManager.Player?.RevivalData is not { State: not RevivalStateProto.None })
            States.ChangeState<MoveState>();
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime) => velocity = default;

    public override void OnExit()
    {
        base.OnExit();
        Animation.SetBodyIKWeight(1);
        InputManager.ExitMode<RevivalMode>();
    }
}
