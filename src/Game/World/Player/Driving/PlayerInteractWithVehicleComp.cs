namespace Veyra.World.Player;

/// What a vehicle wants to know of him before it starts.
[StandIn("the tool that repairs vehicles, which no shop sells")]
public sealed class PlayerInteractWithVehicleComp : Comp
{
    PlayerController player = null!;

    /// At the wheel, or on his way to it.
    public bool IsPlayerInDrivingState() => player.FsmComp.CurrentState is DrivingCarState or GetOnCarState;

    /// He sits down, and hasn't let go of the door yet.
    public bool IsStartingVehicleEngine() => player.FsmComp.CurrentState is GetOnCarState;

    protected override void OnAdd(ICompOwner owner) => player = ((InteractCompNew)owner).Owner;

    protected override void OnClear() { }
}
