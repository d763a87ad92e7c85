namespace Veyra.World.Interaction;

/// <summary>Sent when the local player enters or leaves a <see cref="PlayerArea"/>, such as the one in front of a lift.</summary>
public static class AreaEvents
{
    public static readonly Event<PlayerArea> EnterArea = new("EnterPlayerArea");
    public static readonly Event<PlayerArea> LeaveArea = new("LeavePlayerArea");
}
