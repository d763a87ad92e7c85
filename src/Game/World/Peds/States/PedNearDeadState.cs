namespace Veyra.World.Peds;

/// <summary>Another player lies wounded, and crawls while moving.</summary>
public sealed class PedNearDeadState : PedStateBase
{
    const string Crawl = "Animation/Transitions/Player/Aid/anim_chr_aid_move.asset";

    /// <summary>Speed in metres per second below which the player lies still.</summary>
    const float Still = 0.1f;

    public override bool IsOnGround => false;

    public override bool LeavesHandsFree => false;

    public override void OnEnter() => Animation.Play(DeadState.Clip)?.NormalizedTime = FromState == null ? 1 : 0;

    public override void OnUpdate(float deltaTime) => Animation.Play(Owner.TransformComp.Speed > Still ? Crawl : DeadState.Clip);
}
