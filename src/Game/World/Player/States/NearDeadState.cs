using System.Numerics;
using Veyra.Base.Authored;

namespace Veyra.World.Player;

/// <summary>The player lies wounded and can be revived by others. Without help the server lets the player die.</summary>
public sealed class NearDeadState : PlayerStateBase
{
    const string Crawl = "Animation/Transitions/Player/Aid/anim_chr_aid_move.asset";

    /// <summary>Speed of crawling in metres per second.</summary>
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

    /// <summary>True while the player crawls. During a revival the player lies still.</summary>
    bool Crawls => Input.MovementXy.LengthSquared() > 0.01f
        && DataManager.Player?.RevivalData is { State: Protocol.RevivalStateProto.None };

    public override void OnExit()
    {
        base.OnExit();
        Animation.SetBodyIKWeight(1);
        InputManager.ExitMode<NearDeadMode>();
    }
}
