using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// <summary>Base of states on a vehicle's seat. <see cref="PedDrivingComp"/> keeps the body there.</summary>
public abstract class PedSeatedStateBase : PedStateBase
{
    bool isSitting;

    public override bool IsOnGround => false;

    public override bool LeavesHandsFree => false;

    /// <summary>True while a driver who has just sat down pulls the door shut.</summary>
    protected bool IsPullingShut { get; private set; }

    public override void OnEnter()
    {
        Animation.SetBodyIKWeight(0);
        isSitting = false;
        IsPullingShut = FromState is PedGetOnCarState && Owner.DrivingComp.SittingPosition == CarDoor.DoorPosition.FL
            && Animation.PlayFromStart(Key.CloseVehicleDoorInside) != null;
    }

    /// <summary>Starts the sitting animation as soon as the seat is known.</summary>
    public override void OnUpdate(float deltaTime)
    {
        IsPullingShut &= Animation.GetNormalizedTime(Key.CloseVehicleDoorInside) < 1;
        if (!isSitting && !IsPullingShut)
            isSitting = Animation.Play(Key.SitInVehicle) != null;
    }

    public override void OnExit() => Animation.SetBodyIKWeight(1);
}
