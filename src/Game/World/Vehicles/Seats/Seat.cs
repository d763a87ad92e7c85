using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>A seat of a vehicle. Its position is on the floor below the hips. The server decides who occupies it.</summary>
public sealed class Seat : Component
{
    /// <summary>Radius in metres of the free space that is needed beside the door.</summary>
    const float Room = 0.5f;

    /// <summary>Height in metres above the seat of the free space beside the door.</summary>
    const float RoomHeight = 1.5f;

    /// <summary>Position of the free space beside the door, between the seat (0) and the boarding place (1).</summary>
    const float DoorShare = 0.7f;

    static readonly int solid = Layers.All & ~Layers.Mask("Audio");
    static readonly Collider[] found = new Collider[16];

    public SeatHeight seatHeight = SeatHeight.Standard;

    /// <summary>Targets for the ankles and wrists; null if the limbs follow the animation.</summary>
    public Transform? LeftPedalIKTarget, RightPedalIKTarget, HandleLeftIKTarget, HandleRightIKTarget;

    public Vehicle? ParentVehicle { get; set; }

    /// <summary>Place where characters stand before boarding.</summary>
    public Transform? EnterPoint { get; set; }

    public CarDoor? RelativeCarDoor { get; set; }

    public int seatIndex { get; set; }

    public SeatStatus seatStatus { get; private set; }

    /// <summary>Entity id of the player for whom the seat is reserved; 0 if none.</summary>
    public ulong registerId { get; private set; }

    /// <summary>The character on the seat. Null also while that character's body hasn't loaded.</summary>
    public Controller? User { get; private set; }

    /// <summary>True if any object is attached to the seat.</summary>
    public bool HaveLocalChildren => Transform.Children.Count > 0;

    /// <summary>Sets the character on the seat, as the server reports it.</summary>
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

    /// <summary>Returns true if an obstacle stands in front of the door. The vehicle and the seat's user don't count.</summary>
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
