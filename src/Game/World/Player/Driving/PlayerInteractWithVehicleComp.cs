using Veyra.Protocol;

namespace Veyra.World.Player;

/// What a vehicle wants to know of him before it starts, and how he mends one: on his knees beside it, with a tool that is used up.
public sealed class PlayerInteractWithVehicleComp : Comp, IUpdate
{
    public const int RepairToolItemCfgId = ItemNumbers.RepairTool;

    const float RepairSeconds = 3;

    PlayerController player = null!;
    float secondsLeft;

    /// The one that he mends.
    public Vehicle? OperatingVehicle { get; private set; }

    /// From 0 to 1.
    public float RepairProgress => 1 - Math.Max(secondsLeft, 0) / RepairSeconds;

    /// At the wheel, or on his way to it.
    public bool IsPlayerInDrivingState() => player.FsmComp.CurrentState is DrivingCarState or GetOnCarState;

    /// He sits down, and hasn't let go of the door yet.
    public bool IsStartingVehicleEngine() => player.FsmComp.CurrentState is GetOnCarState;

    public bool IsRepairing() => OperatingVehicle != null;

    public static bool IsNeedRepairing(Vehicle vehicle) =>
        vehicle.VehicleStatusComp is { IsDead: false, VehicleCurrentHP: > 0 } status && !status.IsHPFulled();

    public void Repair(Vehicle vehicle)
    {
        if (player.FsmComp.CurrentState is not (MoveState or CrouchState) || !IsNeedRepairing(vehicle))
            return;
        (OperatingVehicle, secondsLeft) = (vehicle, RepairSeconds);
        player.FsmComp.ChangeState<RevivalState>();
        AudioManager.PlayItemUseSound(RepairToolItemCfgId);
        EventManager.SendEvent(DrivingEvents.RepairBegins, vehicle);
    }

    public void OnUpdate(float dt)
    {
        if (OperatingVehicle is not { } vehicle)
            return;
        var isDone = (secondsLeft -= dt) <= 0;
        if (!isDone && player.FsmComp.CurrentState is RevivalState && vehicle.Alive() != null && IsNeedRepairing(vehicle))
            return;
        OperatingVehicle = null;
        if (isDone)
            ConsumeRepairTool(vehicle);
    }

    protected override void OnAdd(ICompOwner owner) => player = ((InteractCompNew)owner).Owner;

    protected override void OnClear() => OperatingVehicle = null;

    static void ConsumeRepairTool(Vehicle vehicle) =>
        NetCmd.UseProps(new UsePropsReq { PropId = RepairToolItemCfgId, TargetEntityId = vehicle.NetId }).Forget();
}
