namespace Veyra.World.Peds;

/// On the roof of the car in which he has a seat.
public sealed class PedSurfCarState : PedStateBase
{
    public override bool IsOnGround => false;

    public override bool LeavesHandsFree => false;

    public override void OnUpdate(float deltaTime) => Animation.PlayCrouchingPace();
}
