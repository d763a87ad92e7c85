namespace Veyra.World.Peds;

/// <summary>Another player stands on the roof of a car.</summary>
public sealed class PedSurfCarState : PedStateBase
{
    public override bool IsOnGround => false;

    public override bool LeavesHandsFree => false;

    public override void OnUpdate(float deltaTime) => Animation.PlayCrouchingPace();
}
