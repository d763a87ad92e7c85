using System.Numerics;
using Step = Veyra.World.Player.GetOffStateBase.SubState;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// From the seat to the street. The server says when the door opens.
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

    /// Seen from the seat, which may still move.
    public override void OnUpdate(float deltaTime)
    {
        if (step == Step.ExitVehicle && Owner.Transform.Parent?.Object.Get<Seat>() is { } seat)
            Owner.Transform.LocalPosition += Vector3.Transform(Animation.LayerPlayer.RootVelocity,
                Quaternion.Conjugate(seat.Transform.Rotation)) * deltaTime;
    }
}
