/*
 * Keeps a seated driver's hands on the steering wheel after each frame's other movement.
 */
namespace Veyra.World.Peds;

public sealed class PedDrivingCarState : PedSeatedStateBase
{
    readonly HandsOnWheel hands = new();
    Vehicle? car;

    public override void OnLateUpdate()
    {
        // The seat may be unknown at first, so this retries until a vehicle is found.
        if (Owner.DrivingComp.Seat?.ParentVehicle is { } vehicle && vehicle != car)
        {
            car = vehicle;
            hands.Take(Animation.FullBodyIk, vehicle.SteeringWheel);
        }
        hands.IsLeftBusy = IsPullingShut;
        hands.Follow();
    }

    public override void OnExit()
    {
        hands.LetGo();
        // Otherwise re-entering the same car would skip Take.
        car = null;
        base.OnExit();
    }
}
