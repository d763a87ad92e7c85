using System.Numerics;
using Veyra.Base.Authored;

namespace Veyra.World.Player;

/// He lies where he fell and can be helped up. With nobody there to do it the server lets him die.
public sealed class NearDeadState : PlayerStateBase
{
    const string Crawl = "Animation/Transitions/Player/Aid/anim_chr_aid_move.asset";

    /// Metres a second.
    const float Pace = 0.6f;

    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        Animation.SetBodyIKWeight(0);
        Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
        Animation.Play(DeadState.Clip);
        Animation.SetNormalizedTime(DeadState.Clip, 0);
        InputManager.EnterMode<NearDeadMode>();
    }

    public override void OnUpdate(float deltaTime)
    {
        if (DataManager.Player?.RevivalData is not { DeadStamp: not 0 })
            States.ChangeState<MoveState>();
        else
            Animation.Play(Crawls ? Crawl : DeadState.Clip);
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime) =>
        velocity = Crawls ? Vector3.Normalize(comp.ToWorld(Input.MovementXy)) * Pace : velocity * (1 - DeadState.Friction);

    public override void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime)
    {
        if (Crawls)
            rotation = TurnTowards(rotation, comp.ToWorld(Input.MovementXy), 0.05f);
    }

    /// While somebody helps him he lies still.
    bool Crawls => Input.MovementXy.LengthSquared() > 0.01f && DataManager.Player?.RevivalData is { State: Protocol.RevivalStateProto.None };

    public override void OnExit()
    {
        base.OnExit();
        Animation.SetBodyIKWeight(1);
        InputManager.ExitMode<NearDeadMode>();
    }
}
