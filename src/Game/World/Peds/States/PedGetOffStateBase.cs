using System.Numerics;
using Step = Veyra.World.Player.GetOffStateBase.SubState;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// <summary>Another player gets out of a vehicle. The server's record opens the door.</summary>
public abstract class PedGetOffStateBase : PedStateBase
{
    Step step;

    public override bool IsOnGround => step == Step.CloseVehicleDoor;

    public override bool LeavesHandsFree => false;

    public override void OnEnter() => Animation.SetBodyIKWeight(0);

    public override void OnExit() => Animation.SetBodyIKWeight(1);

    public override void UpdateSubState(int subStateId)
    {
        step = (Step)subStateId;
        Animation.PlayFromStart(step switch
        {
            Step.ChangeSeat => Key.ChangeSeat, Step.ExitVehicle => Key.ExitVehicle, _ => Key.CloseVehicleDoorOutside,
        });
    }

    /// <summary>Moves the body by its root motion, relative to the seat, because the vehicle may still be moving.</summary>
    public override void OnUpdate(float deltaTime)
    {
        if (step == Step.ExitVehicle && Owner.Transform.Parent?.Object.Get<Seat>() is { } seat)
            Owner.Transform.LocalPosition += Vector3.Transform(Animation.LayerPlayer.RootVelocity,
                Quaternion.Conjugate(seat.Transform.Rotation)) * deltaTime;
    }
}
