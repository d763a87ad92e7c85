using Engine.Physics;
using ConfigEnum = Veyra.Config.ConfigEnum;
using Key = Veyra.Config.ConfigEnum.TransitionKey;
using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.World.Player;

/// Something that he does in a vehicle or at its door, where neither the ground nor his legs carry him.
public abstract class VehicleStateBase : PlayerStateBase
{
    /// Kilometres an hour from which on he has to throw himself out.
    protected const float JumpOutSpeed = 40;

    /// The row of CrashEvent for falls out of vehicles.

    const int Deadly = 1_000_000_000;

    /// Squared length of the push that lets him walk off at once.
    protected const float WalkOff = 0.3f;

    Action? slidOver;

    protected Vehicle? Car { get; private set; }

    protected DrivingComp Driving => Owner.InteractCompNew.DrivingComp;

    protected int SeatIndex => (int)Driving.SittingPosition;

    protected Seat? Seat => SeatAt(SeatIndex);

    /// Null where the vehicle has none, or has lost it.
    protected CarDoor? Door => Doors is { } doors && SeatIndex < doors.carDoors.Length
        && doors.carDoors[SeatIndex].Alive() is { IsDoorBreak: false } door ? door : null;

    protected DoorController? Doors => Car.Alive()?.SeatComp.doorController;

    protected bool HasDoors => Car.Alive()?.Kind.HasDoors ?? false;

    /// As the tables count it.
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

    /// The seat on the other side of the same row.
    protected static CarDoor.DoorPosition Across(int seat) => (CarDoor.DoorPosition)(seat ^ 1);

    /// Only a body without a motor rides along without trembling.
    protected void SitOn(Seat seat)
    {
        Owner.Motor.IsEnabled = false;
        Owner.Transform.SetParent(seat.Transform, keepWorldPose: false);
        StayOnSeat();
    }

    /// To the seat beside his, which is free.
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

    /// The seat across is free, and so is the street before its door.
    protected bool CanLeaveAcross() => SeatAt((int)Across(SeatIndex)) is { } other && other.seatStatus != SeatStatus.Occupied
        && !other.IsEnterPointBlocked();

    protected void StayOnSeat()
    {
        Owner.Transform.LocalPosition = default;
        Owner.Transform.LocalRotation = System.Numerics.Quaternion.Identity;
    }

    /// It is about to vanish. Where the server still has him on a seat, he gets back onto it. Nobody falls out of the sky.
    public void LoseVehicle()
    {
        const float deep = 3, highest = 1000;
        LeaveVehicle();
        if (PhysicsWorld.Ray(Owner.Transform.Position + Vector3.UnitY, -Vector3.UnitY, out var ground, highest, VehicleManager.GroundLayers,
            TriggerRule.Ignore) && ground.Distance > deep)
            Owner.Motor.SetPosition(ground.Point);
        FilmPlayer();
        States.ChangeState<MoveState>();
        Driving.ExitCarFinish();
    }

    /// Upright in the world again, where he is now.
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

    /// As he looked on his seat.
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

    /// The street takes its share of who leaves it at so many kilometres an hour.
    protected void CollectDamage(float speed)
    {
        if (!Config.ConfigLoader.CrashEventMap.TryGetValue(CrashRules.PeopleRow, out var row) || speed < row.minDamageSpeed)
            return;
        var damage = (int)Math.Min(CrashRules.HarmToPerson(row, speed), Deadly);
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
