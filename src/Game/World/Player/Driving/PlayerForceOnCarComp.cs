namespace Veyra.World.Player;

/// <summary>Puts the player on the vehicle seat in the server's record, for example after a reconnect.</summary>
public sealed class PlayerForceOnCarComp : Comp, IUpdate
{
    /// <summary>Seconds to wait for the server's record after the player has left a vehicle.</summary>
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
