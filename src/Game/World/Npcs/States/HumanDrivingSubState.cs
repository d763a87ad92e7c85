using Veyra.Base.Authored;
using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// He sits in a vehicle, on the seat that the server has him on, as soon as the vehicle is here.
public sealed class HumanDrivingSubState : HumanSubState
{
    Seat? seat;

    /// Only from there one is pulled out; others get out by themselves.
    public bool WasAtWheel { get; private set; }

    /// <summary>Somebody on the seat beside him has pushed him out.</summary>
    public bool WasPushed { get; private set; }

    public override bool IsCarried => true;

    /// Whoever opens his door gets a slap, and it is shut again.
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
        WasPushed = WasAtWheel && seat.Alive()?.ParentVehicle is { seats: var seats } && Array.Exists(seats, static one => one.User is BasePlayerController);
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

    /// As low as the seat is.
    void Sit()
    {
        if (seat.Alive() is { } known && AnimationManager.TryGetAnimationConfig(
            AnimationComp.GroupOfSeat(known.seatIndex, known.seatHeight, Owner.Data?.BaseInfo?.Gender != 1), out var group)
            && group.transitions.GetValueOrDefault(Config.ConfigEnum.TransitionKey.SitInVehicle) is { } movement)
            AnimationManager.PlayTransition(Animation, Animation.LayerPlayer, movement, (int)AnimLayers.Base);
    }
}
