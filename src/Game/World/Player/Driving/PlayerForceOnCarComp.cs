namespace Veyra.World.Player;

/// Puts him on the seat that the server has him on: he comes back after a lost connection, or was seated before he was there.
public sealed class PlayerForceOnCarComp : Comp, IUpdate
{
    /// Seconds in which the server hears that he has got off.
    const float Delay = 3;

    PlayerController player = null!;
    double leftAt = double.MinValue;
    ulong left;

    public void OnUpdate(float dt)
    {
        if (player.FsmComp.CurrentState is VehicleStateBase)
            (leftAt, left) = (Time.Now, DataManager.Player?.PersonStatus?.DriveVehicleId ?? 0);
        if (DataManager.Player?.PersonStatus is not { IsDriving: true } status || status.DriveVehicleId == left && Time.Now - leftAt < Delay
            || player.FsmComp.CurrentState is not MoveState
            || !CameraControlBridge.IsUse || !DrivingComp.TryGetCurrentDrivingVehicleFromNetData(out var vehicle)
            || status.VehicleSeatIndex >= vehicle.seats.Length)
            return;
        MLog.Info?.Log(LogModule.Player + "PlayerForceOnCarComp OnUpdate: 强行拉玩家上车");
        player.InteractCompNew.DrivingComp.Take(vehicle, (CarDoor.DoorPosition)status.VehicleSeatIndex);
        if (status.VehicleSeatIndex == 0)
            player.FsmComp.ChangeState<DrivingCarState>();
        else
            player.FsmComp.ChangeState<PassengerCarState>();
    }

    protected override void OnAdd(ICompOwner owner) => player = (PlayerController)owner;

    protected override void OnClear() { }
}
