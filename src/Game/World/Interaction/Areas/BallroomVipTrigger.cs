namespace Veyra.World.Interaction;

/// Before the back room of a club. Objects in it say where one stands there, where somebody dances for him, and from where he sees it.
public sealed class BallroomVipTrigger : PlayerArea
{
    public Transform? Player, Dancer;

    public Transform[] CameraPos = [];
}
