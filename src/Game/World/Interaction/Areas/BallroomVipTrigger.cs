namespace Veyra.World.Interaction;

/// <summary>
/// The area in front of a club's VIP room. Objects in the room mark the places of the player, the dancer and the cameras.
/// </summary>
public sealed class BallroomVipTrigger : PlayerArea
{
    public Transform? Player, Dancer;

    public Transform[] CameraPos = [];
}
