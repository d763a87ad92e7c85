namespace Veyra.World.Peds;

/// <summary>Another player kneels and helps a wounded player up.</summary>
public sealed class PedRevivalState : PedStateBase
{
    public override bool IsOnGround => false;

    public override bool LeavesHandsFree => false;

    public override void OnEnter() => Animation.Play(RevivalState.Clip);
}
