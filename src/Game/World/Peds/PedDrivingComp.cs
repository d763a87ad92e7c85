using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Veyra.Protocol;

namespace Veyra.World.Peds;

/// <summary>Keeps another player on the vehicle seat that the server names, once the vehicle has loaded.</summary>
public sealed class PedDrivingComp : Comp, IUpdate, ILateUpdate
{
    /// <summary>Maximum distance in metres between a player who is getting into a vehicle and that vehicle.</summary>
    const float Reach = 4;

    readonly LimbsOnSeat limbs = new();
    PedController owner = null!;

    public Vehicle? DrivingVehicile { get; private set; }

    public CarDoor.DoorPosition SittingPosition { get; private set; }

    public Seat? Seat => DrivingVehicile.Alive() is { } vehicle ? vehicle.seats[(int)SittingPosition].Alive() : null;

    bool IsOut => owner.FsmComp.CurrentState is PedGetOffStateBase;

    public void OnUpdate(float dt)
    {
        if (owner.Data?.PersonStatus is not { IsDriving: true } status)
            GetOffVehicle();
        else if (TryFind(status, out var vehicle)
            && (vehicle != DrivingVehicile || SittingPosition != (CarDoor.DoorPosition)status.VehicleSeatIndex
            || owner.Transform.Parent != Seat!.Transform))
            GetOnVehicle(vehicle, (CarDoor.DoorPosition)status.VehicleSeatIndex);
        StayOnSeat();
    }

    public void OnLateUpdate() => StayOnSeat();

    /// <summary>Assumes that the player enters at the nearest door, until the server's record names the seat.</summary>
    public void GuessDoor()
    {
        if (Seat != null || !VehicleManager.GetNearbyOne(owner.Transform.Position, Reach, out var vehicle))
            return;
        var nearest = 0;
        for (var i = 1; i < vehicle.vehicleEnterPoints.Length; i++)
            if (Away(i) < Away(nearest))
                nearest = i;
        DrivingVehicile = vehicle;
        SittingPosition = (CarDoor.DoorPosition)nearest;
        owner.AnimationComp.ChangeAnimationsBySeatIndex(nearest, vehicle.seats[nearest].seatHeight);

        float Away(int door) => Vector3.DistanceSquared(vehicle.vehicleEnterPoints[door].Position, owner.Transform.Position);
    }

    protected override void OnAdd(ICompOwner owner) => this.owner = (PedController)owner;

    protected override void OnClear()
    {
        limbs.LetGo();
        DrivingVehicile = null;
    }

    static bool TryFind(PersonStatusData status, [NotNullWhen(true)] out Vehicle? vehicle) =>
        VehicleManager.TryQuery(status.DriveVehicleId, out vehicle) && status.VehicleSeatIndex < vehicle.seats.Length;

    void GetOnVehicle(Vehicle vehicle, CarDoor.DoorPosition seat)
    {
        (DrivingVehicile, SittingPosition) = (vehicle, seat);
        owner.TransformComp.SetUseNetTransform(false);
        owner.SetColliderIsTrigger(true);
        owner.Transform.SetParent(Seat!.Transform, keepWorldPose: false);
        owner.AnimationComp.ChangeAnimationsBySeatIndex((int)seat, Seat.seatHeight);
        limbs.Take(owner.AnimationComp.FullBodyIk, Seat);
    }

    void GetOffVehicle()
    {
        if (owner.Transform.Parent?.Object.Get<Seat>() != null)
        {
            limbs.LetGo();
            owner.Transform.SetParent(null);
            owner.TransformComp.SetUseNetTransform(true);
            owner.SetColliderIsTrigger(false);
        }
        // The vehicle is still needed while the player gets in or out.
        if (owner.FsmComp.CurrentState is not (PedGetOnCarState or PedGetOffStateBase))
            DrivingVehicile = null;
    }

    /// <summary>Resets the body's position on the seat each frame. While a player gets off, the animation moves the body instead.</summary>
    void StayOnSeat()
    {
        if (owner.Transform.Parent is not { } parent || Seat is not { } seat || parent != seat.Transform)
            return;
        if (!IsOut)
            owner.Transform.LocalPosition = default;
        if (owner.FsmComp.CurrentState is PedSurfCarState && SurfCarState.RoofOf(DrivingVehicile!) is { } roof)
            owner.Transform.Position = DrivingVehicile!.Transform.ToWorld(roof);
        owner.Transform.LocalRotation = Quaternion.Identity;
    }
}
