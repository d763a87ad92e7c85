using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// He sits in a vehicle, on the seat that the server has him on, as soon as the vehicle is here.
public sealed class HumanDrivingSubState : HumanSubState
{
    Seat? seat;

    /// Only from there one is pulled out; others get out by themselves.
    public bool WasAtWheel { get; private set; }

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
            Animation.Play(Key.SitInVehicle, Base.Authored.AnimLayers.Base);
        }
        if (seat.Alive() != null)
            Owner.Transform.SetLocalPose(default, System.Numerics.Quaternion.Identity);
    }

    public override void OnExit()
    {
        if (seat.Alive() != null)
            Owner.Transform.SetParent(null);
        seat = null;
        Owner.Collider.Alive()?.IsTrigger = false;
    }

    protected override void End()
    {
        EndIn(float.PositiveInfinity);
        Animation.Play(Key.SitInVehicle, Base.Authored.AnimLayers.Base);
    }
}
