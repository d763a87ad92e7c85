using Engine.Physics;

namespace Veyra.World.Vehicles;

/// Where somebody sits in a vehicle: on the ground below his hips. Who does, the server says.
public sealed class Seat : Component
{
    /// Metres: how much room a door needs, and how high above the ground.
    const float Room = 0.5f, RoomHeight = 1.5f;

    /// Of the way from the seat to where one stands.
    const float DoorShare = 0.7f;

    static readonly int solid = Layers.All & ~Layers.Mask("Audio");
    static readonly Collider[] found = new Collider[16];

    public SeatHeight seatHeight = SeatHeight.Standard;

    /// What he stands on and holds, at his ankles and wrists. Without them, his limbs are as he was animated.
    public Transform? LeftPedalIKTarget, RightPedalIKTarget, HandleLeftIKTarget, HandleRightIKTarget;

    public Vehicle? ParentVehicle { get; set; }

    /// Where one stands to get in.
    public Transform? EnterPoint { get; set; }

    public CarDoor? RelativeCarDoor { get; set; }

    public int seatIndex { get; set; }

    public SeatStatus seatStatus { get; private set; }

    /// For whom it is kept; 0 for nobody.
    public ulong registerId { get; private set; }

    /// None also while his body isn't here yet.
    public Controller? User { get; private set; }

    /// Somebody still hangs on it.
    public bool HaveLocalChildren => Transform.Children.Count > 0;

    /// The server has somebody there.
    public void OccupySeat(Controller? user)
    {
        registerId = 0;
        seatStatus = SeatStatus.Occupied;
        if (ReferenceEquals(User, user))
            return;
        User = user;
        if (user != null)
            ParentVehicle!.VehicleEngineComp.EnterTheVehicle(user, seatIndex);
    }

    public void LeaveSeat()
    {
        if (seatStatus != SeatStatus.Occupied)
            return;
        UnRegister();
        if (User == null)
            return;
        ParentVehicle!.VehicleEngineComp.ExitTheVehicle(seatIndex);
        User = null;
    }

    public void RegisterSeat(ulong netId)
    {
        registerId = netId;
        seatStatus = SeatStatus.Registered;
    }

    public void UnRegister()
    {
        registerId = 0;
        seatStatus = SeatStatus.Empty;
    }

    /// Something stands before the door, beside the vehicle itself and who sits here.
    public bool IsEnterPointBlocked()
    {
        if (EnterPoint == null)
            return false;
        var place = Vector3.Lerp(Transform.Position, EnterPoint.Position, DoorShare) with { Y = Transform.Position.Y + RoomHeight };
        var count = PhysicsWorld.Overlap(new Capsule(Room, 2 * Room), place, found, solid);
        for (var i = 0; i < count; i++)
            if (!found[i].IsTrigger && !IsOwn(found[i].Transform))
            {
                MLog.Debug?.Log(LogModule.Vehicle + "Seat.IsEnterPointBlocked 座位入口被阻挡：" + found[i].Object.Name);
                return true;
            }
        return false;
    }

    bool IsOwn(Transform part)
    {
        for (var at = part; at != null; at = at.Parent)
            if (at == ParentVehicle?.Transform || at == User.Alive()?.Transform)
                return true;
        return false;
    }
}
