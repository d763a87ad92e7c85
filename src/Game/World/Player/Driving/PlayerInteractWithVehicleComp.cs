using Veyra.Protocol;

namespace Veyra.World.Player;

/// <summary>Repairs vehicles with a tool that is used up, and tells vehicles whether the player is driving.</summary>
public sealed class PlayerInteractWithVehicleComp : Comp, IUpdate
{
    public const int RepairToolItemCfgId = ItemNumbers.RepairTool;

    const float RepairSeconds = 3;

    PlayerController player = null!;
    float secondsLeft;

    /// <summary>The vehicle that the player is repairing; null if none.</summary>
    public Vehicle? OperatingVehicle { get; private set; }

    /// <summary>Progress of the repair from 0 to 1.</summary>
    public float RepairProgress => 1 - Math.Max(secondsLeft, 0) / RepairSeconds;

    /// <summary>Returns true if the player drives or is entering a vehicle.</summary>
    public bool IsPlayerInDrivingState() => player.FsmComp.CurrentState is DrivingCarState or GetOnCarState;

    /// <summary>Returns true if the player is still getting in.</summary>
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
