namespace Veyra.World.Interaction;

/// <summary>Sent when the local player enters or leaves an area in which something is offered.</summary>
public static class AreaEvents
{
    public static readonly Event<PlayerArea> EnterArea = new("EnterPlayerArea");
    public static readonly Event<PlayerArea> LeaveArea = new("LeavePlayerArea");
}
