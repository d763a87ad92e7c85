using Engine.Physics;
using ConfigEnum = Veyra.Config.ConfigEnum;
using Key = Veyra.Config.ConfigEnum.TransitionKey;
using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.World.Player;

/// <summary>Base of states in or at a vehicle, in which the motor is disabled.</summary>
public abstract class VehicleStateBase : PlayerStateBase
{
    /// <summary>Speed in kilometres per hour from which the player has to jump out.</summary>
    protected const float JumpOutSpeed = 40;

    /// <summary>Upper limit of the damage from jumping out of a vehicle.</summary>
    const int Deadly = 1_000_000_000;

    /// <summary>Squared length of the movement input from which the player walks away without closing the door.</summary>
    protected const float WalkOff = 0.3f;

    Action? slidOver;

    protected Vehicle? Car { get; private set; }

    protected DrivingComp Driving => Owner.InteractCompNew.DrivingComp;

    protected int SeatIndex => (int)Driving.SittingPosition;

    protected Seat? Seat => SeatAt(SeatIndex);

    /// <summary>The door at the player's seat; null if there is none or it has broken off.</summary>
    protected CarDoor? Door => Doors is { } doors && SeatIndex < doors.carDoors.Length
        && doors.carDoors[SeatIndex].Alive() is { IsDoorBreak: false } door ? door : null;

    protected DoorController? Doors => Car.Alive()?.SeatComp.doorController;

    /// <summary>True if the vehicle is a wreck, which a living player leaves. A dead one stays in it.</summary>
    protected bool IsAtWreck => Car.Alive() is { VehicleStatusComp.IsDead: true }
        && DataManager.Player is { BaseStatus: not { IsDead: true } };

    protected bool HasDoors => Car.Alive()?.Kind.HasDoors ?? false;

    /// <summary>Type of the vehicle in the tables.</summary>
    protected ConfigEnum.VehicleType Kind => Car.Alive()?.VehicleConfig.vechicleType ?? ConfigEnum.VehicleType.Car;

    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        Car = Driving.DrivingVehicle;
        Animation.SetBodyIKWeight(0);
        Input.SetCanOpenPhone(false);
        Animation.SetLayerWeight(AnimLayers.UpperBody, 0);
        Animation.SetLayerWeight(AnimLayers.Arms, 0);
        Move.SetMotorActive(false);
        SetFeetOnGround(false);
        Owner.SetColliderIsTrigger(true);
    }

    public override void OnExit()
    {
        base.OnExit();
        ForgetSliding();
        Move.SetMotorActive(true);
        SetFeetOnGround(true);
        Owner.SetColliderIsTrigger(false);
        Car = null;
    }

    protected Seat? SeatAt(int index) => Car.Alive() is { } car && (uint)index < (uint)car.seats.Length ? car.seats[index].Alive() : null;

    /// <summary>Returns the other seat in the same row.</summary>
    protected static CarDoor.DoorPosition Across(int seat) => (CarDoor.DoorPosition)(seat ^ 1);

    /// <summary>Attaches the player to a seat. The motor is disabled, since it would make the body tremble.</summary>
    protected void SitOn(Seat seat)
    {
        Owner.Motor.IsEnabled = false;
        Owner.Transform.SetParent(seat.Transform, keepWorldPose: false);
        StayOnSeat();
    }

    /// <summary>Moves the player to the free seat in the same row, then calls <paramref name="then"/>.</summary>
    protected void SlideOver(Action then)
    {
        slidOver = () =>
        {
            ForgetSliding();
            var target = Across(SeatIndex);
            if (SeatAt((int)target) is not { } seat)
                return;
            Driving.SetSittingPosition(target);
            NetCmd.SwitchVehicleSeat(new SwitchVehicleSeatReq { TargerSeatIndex = (int)target, SelfEntity = Owner.NetId });
            Animation.ChangeAnimationsBySeatIndex((int)target, seat.seatHeight);
            SitOn(seat);
            then();
        };
        if (Owner.AnimationEvents is not { } events || Animation.PlayTimeline(Key.ChangeSeat, 0) == null)
            slidOver();
        else
            events.onChangeSeatEnd += slidOver;
    }

    void ForgetSliding()
    {
        if (Owner.AnimationEvents is { } events)
            events.onChangeSeatEnd -= slidOver;
        slidOver = null;
    }

    /// <summary>Returns true if the other seat in the row and the street beside its door are free.</summary>
    protected bool CanLeaveAcross() => SeatAt((int)Across(SeatIndex)) is { } other && other.seatStatus != SeatStatus.Occupied
        && !other.IsEnterPointBlocked();

    protected void StayOnSeat()
    {
        Owner.Transform.LocalPosition = default;
        Owner.Transform.LocalRotation = System.Numerics.Quaternion.Identity;
    }

    /// <summary>
    /// Puts the player on the ground because the vehicle is about to disappear. If the server keeps the player in the vehicle, they return
    /// to the seat later.
    /// </summary>
    public void LoseVehicle()
    {
        LeaveVehicle();
        Owner.ComeDown();
        FilmPlayer();
        States.ChangeState<MoveState>();
        Driving.ExitCarFinish();
        Owner.GetComp<PlayerForceOnCarComp>()!.LoseVehicle();
    }

    /// <summary>Puts the player beside the vehicle at once, without an animation.</summary>
    public void StandUp(bool isServersWish = false)
    {
        var place = Seat?.EnterPoint;
        if (!isServersWish)
            TellServerOfLeaving();
        if (place.Alive() is { } beside)
            PutTo(beside);
        else
            LeaveVehicle();
        FilmPlayer();
        States.ChangeState<MoveState>();
        Driving.ExitCarFinish();
    }

    /// <summary>Detaches the player from the vehicle, upright and at the current position.</summary>
    protected void LeaveVehicle()
    {
        var transform = Owner.Transform;
        transform.SetParent(null);
        transform.Rotation = Angles.Looking(Flat(transform.Forward), System.Numerics.Vector3.UnitY);
        Owner.Motor.IsEnabled = true;
        Owner.Motor.SetPositionAndRotation(transform.Position, transform.Rotation);
    }

    protected void PutTo(Transform place)
    {
        Owner.Transform.SetParent(null);
        Owner.Motor.IsEnabled = true;
        Owner.Motor.SetPositionAndRotation(place.Position, Angles.Looking(Flat(place.Forward), System.Numerics.Vector3.UnitY));
    }

    /// <summary>Detaches the player and moves them to this position, without changing the direction.</summary>
    protected void Stand(Vector3 place)
    {
        LeaveVehicle();
        Owner.Motor.SetPosition(place);
    }

    protected void FilmVehicle()
    {
        FilmedPlayer.Vehicle = Car;
        CameraManager.SwitchCameraMode(CameraMode.Vehicle);
        CameraManager.SwitchTarget(Car!.Transform, true, false);
    }

    protected void FilmPlayer()
    {
        FilmedPlayer.Vehicle = null;
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        CameraManager.SwitchTarget(Owner.Transform, true, false);
    }

    protected void TellServerOfLeaving() => NetCmd.OffVehicle(new OffVehicleReq { SelfEntity = Owner.NetId });

    /// <summary>Reports the damage of leaving a vehicle at this speed in kilometres per hour.</summary>
    protected void CollectDamage(float speed)
    {
        if (!Config.ConfigLoader.CrashEventMap.TryGetValue(CrashRules.PeopleRow, out var row) || speed < row.minDamageSpeed)
            return;
        var damage = (int)Math.Min(CrashRules.HarmOfJump(row, speed), Deadly);
        PlayerManager.CollectLocalFallDamageData(new FallDamageInfo(Owner.NetId, damage, Owner.Transform.Position, speed, 1));
    }

    protected void OpenDoor()
    {
        if (Door == null)
            return;
        Doors!.SetDoorCannotCollidePlayer(SeatIndex);
        Doors.OpenDoor(SeatIndex, Owner.NetId, true);
    }

    protected void CloseDoor()
    {
        if (Door == null)
            return;
        Doors!.SetDoorCanCollidePlayer(SeatIndex);
        Doors.CloseDoor(SeatIndex, Owner.NetId, true);
    }

    void SetFeetOnGround(bool value)
    {
        if (Animation.GroundIk.Alive() is { } feet)
            feet.IsEnabled = value;
    }
}
