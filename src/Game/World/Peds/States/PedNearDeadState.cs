namespace Veyra.World.Peds;

/// He lies wounded, and crawls when he is seen to get on.
public sealed class PedNearDeadState : PedStateBase
{
    const string Crawl = "Animation/Transitions/Player/Aid/anim_chr_aid_move.asset";

    /// Metres a second.
    const float Still = 0.1f;

    public override bool IsOnGround => false;

    public override bool LeavesHandsFree => false;

    public override void OnEnter() => Animation.Play(DeadState.Clip)?.NormalizedTime = FromState == null ? 1 : 0;

    public override void OnUpdate(float deltaTime) => Animation.Play(Owner.TransformComp.Speed > Still ? Crawl : DeadState.Clip);
}
