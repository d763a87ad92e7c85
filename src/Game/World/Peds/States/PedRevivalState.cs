namespace Veyra.World.Peds;

/// He kneels and helps somebody up.
public sealed class PedRevivalState : PedStateBase
{
    public override bool IsOnGround => false;

    public override bool LeavesHandsFree => false;

    public override void OnEnter() => Animation.Play(RevivalState.Clip);
}
