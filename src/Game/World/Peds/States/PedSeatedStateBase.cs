using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// On a seat of a vehicle. PedDrivingComp keeps him there.
public abstract class PedSeatedStateBase : PedStateBase
{
    bool isSitting;

    public override bool IsOnGround => false;

    public override bool LeavesHandsFree => false;

    /// Who has just sat down at the wheel pulls the door shut after him.
    protected bool IsPullingShut { get; private set; }

    public override void OnEnter()
    {
        Animation.SetBodyIKWeight(0);
        isSitting = false;
        IsPullingShut = FromState is PedGetOnCarState && Owner.DrivingComp.SittingPosition == CarDoor.DoorPosition.FL
            && Animation.PlayFromStart(Key.CloseVehicleDoorInside) != null;
    }

    /// What he plays there is known only with the seat.
    public override void OnUpdate(float deltaTime)
    {
        IsPullingShut &= Animation.GetNormalizedTime(Key.CloseVehicleDoorInside) < 1;
        if (!isSitting && !IsPullingShut)
            isSitting = Animation.Play(Key.SitInVehicle) != null;
    }

    public override void OnExit() => Animation.SetBodyIKWeight(1);
}
