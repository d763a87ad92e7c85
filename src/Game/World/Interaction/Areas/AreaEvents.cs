namespace Veyra.World.Interaction;

/// The player comes to where something is offered, and goes away from there.
public static class AreaEvents
{
    public static readonly Event<PlayerArea> EnterArea = new("EnterPlayerArea");
    public static readonly Event<PlayerArea> LeaveArea = new("LeavePlayerArea");
}
