using Veyra.Base.Authored;
using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// <summary>The NPC sits in a vehicle, on the seat that the server names, as soon as the vehicle has loaded.</summary>
public sealed class HumanDrivingSubState : HumanSubState
{
    Seat? seat;

    /// <summary>True if the NPC sat at the wheel. Only drivers are pulled out; passengers get out by themselves.</summary>
    public bool WasAtWheel { get; private set; }

    /// <summary>True if a player on another seat pushed the NPC out.</summary>
    public bool WasPushed { get; private set; }

    public override bool IsCarried => true;

    /// <summary>Plays the blow with which the driver keeps a player from opening the door.</summary>
    public void Refuse()
    {
        if (Fsm.CurrentState == this && PlayOnce(Key.AttackAsDriver) == null)
            EndIn(0);
    }

    public override void OnEnter()
    {
        base.OnEnter();
        Owner.Collider.Alive()?.IsTrigger = true;
    }

    public override void OnUpdate(float deltaTime)
    {
        base.OnUpdate(deltaTime);
        if (seat.Alive() == null && Owner.Data?.PersonStatus is { IsDriving: true } status
            && VehicleManager.TryQuery(status.DriveVehicleId, out var vehicle) && status.VehicleSeatIndex < vehicle.seats.Length)
        {
            seat = vehicle.seats[status.VehicleSeatIndex];
            WasAtWheel = seat.seatIndex == 0;
            Owner.Transform.SetParent(seat.Transform, keepWorldPose: false);
            Sit();
        }
        if (seat.Alive() != null)
            Owner.Transform.SetLocalPose(default, System.Numerics.Quaternion.Identity);
    }

    public override void OnExit()
    {
        WasPushed = WasAtWheel && seat.Alive()?.ParentVehicle is { seats: var seats }
            && Array.Exists(seats, static one => one.User is BasePlayerController);
        if (seat.Alive() != null)
            Owner.Transform.SetParent(null);
        seat = null;
        Owner.Collider.Alive()?.IsTrigger = false;
    }

    protected override void End()
    {
        EndIn(float.PositiveInfinity);
        Sit();
    }

    /// <summary>Plays the sitting animation for the height of the seat.</summary>
    void Sit()
    {
        if (seat.Alive() is { } known && AnimationManager.TryGetAnimationConfig(
            AnimationComp.GroupOfSeat(known.seatIndex, known.seatHeight, Owner.Data?.BaseInfo?.Gender != 1), out var group)
            && group.transitions.GetValueOrDefault(Config.ConfigEnum.TransitionKey.SitInVehicle) is { } movement)
            AnimationManager.PlayTransition(Animation, Animation.LayerPlayer, movement, (int)AnimLayers.Base);
    }
}
