using Veyra.Protocol;

namespace Veyra.World.Player;

/// <summary>
/// Puts the player on the vehicle seat in the server's record, for example after a reconnect. Until the vehicle exists, the body is held:
/// without weight, since the vehicle may be in the air, and without contact, since the vehicle appears in the same place.
/// </summary>
public sealed class PlayerForceOnCarComp : Comp, IUpdate
{
    /// <summary>Seconds to wait for the server's record after the player has left a vehicle.</summary>
    const float Delay = 3;

    /// <summary>Seconds for which the body is held at most, in case that the vehicle can't be created.</summary>
    const float LongestHold = 15;

    /// <summary>
    /// Seconds after which the server is told again that the player has left a vehicle. The message gets lost if the connection breaks.
    /// </summary>
    const float Repeat = 1;

    PlayerController player = null!;
    double leftAt, heldSince, toldAt;
    ulong left;

    /// <summary>Whether the server knows that the player has left the last vehicle.</summary>
    bool isOut;

    bool isHeld;

    public void OnUpdate(float dt)
    {
        var status = DataManager.Player?.PersonStatus;
        if (player.FsmComp.CurrentState is VehicleStateBase)
            (leftAt, left, isOut) = (toldAt = Time.Now, status?.DriveVehicleId ?? 0, false);
        else if (status is not { IsDriving: true } || player.FsmComp.CurrentState is DeadState or NearDeadState)
        {
            isOut = true;
            LetGo();
        }
        else if (status.DriveVehicleId == left && (!isOut || Time.Now - leftAt < Delay))
        {
            LetGo();
            TellAgain();
        }
        else if (!CameraControlBridge.IsUse || !DrivingComp.TryGetCurrentDrivingVehicleFromNetData(out var vehicle)
            || status.VehicleSeatIndex >= vehicle.seats.Length)
            Hold();
        else if (isHeld || player.FsmComp.CurrentState is MoveState or CrouchState or DisplayState or FallingState or SwimmingState)
            Seat(vehicle, (int)status.VehicleSeatIndex);
    }

    /// <summary>Called when the player's vehicle has disappeared. If the server's record demands it, the player returns at once.</summary>
    internal void LoseVehicle() => left = 0;

    protected override void OnAdd(ICompOwner owner) => player = (PlayerController)owner;

    protected override void OnClear() => (leftAt, left, isHeld) = (0, 0, false);

    void Seat(Vehicle vehicle, int seat)
    {
        MLog.Info?.Log(LogModule.Player + "PlayerForceOnCarComp OnUpdate: 强行拉玩家上车");
        isHeld = false;
        player.SetHidden(this, false);
        player.InteractCompNew.DrivingComp.Take(vehicle, (CarDoor.DoorPosition)seat);
        if (seat == 0)
            player.FsmComp.ChangeState<DrivingCarState>();
        else
            player.FsmComp.ChangeState<PassengerCarState>();
    }

    void Hold()
    {
        if (!isHeld)
            (isHeld, heldSince) = (true, Time.Now);
        else if (Time.Now - heldSince > LongestHold)
        {
            (leftAt, left) = (Time.Now, DataManager.Player!.PersonStatus!.DriveVehicleId);
            NetCmd.OffVehicle(new OffVehicleReq { SelfEntity = player.NetId });
            return;
        }
        // Repeated in each frame, since a teleport or the end of a state may give the body its weight back.
        player.Motor.IsEnabled = false;
        player.Capsule.IsTrigger = true;
        player.SetHidden(this, true);
    }

    void TellAgain()
    {
        if (isOut || Time.Now - toldAt < Repeat || !NetManager.IsOnline)
            return;
        toldAt = Time.Now;
        NetCmd.OffVehicle(new OffVehicleReq { SelfEntity = player.NetId });
    }

    void LetGo()
    {
        if (!isHeld)
            return;
        isHeld = false;
        player.SetHidden(this, false);
        player.Capsule.IsTrigger = false;
        player.Motor.IsEnabled = true;
        player.ComeDown();
    }
}
