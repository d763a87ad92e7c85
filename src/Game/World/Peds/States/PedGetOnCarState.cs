/*
 * Plays one animation for each step of getting in that the other client reports. OnEnter turns the
 * body IK off and makes the collider a trigger for the whole sequence, and OnExit undoes this,
 * except for the collider of a player who is now seated.
 */
using Step = Veyra.World.Player.GetOnCarState.SubState;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// <summary>Another player gets into a vehicle. That player's client moves the body, and the server's record opens the door.</summary>
public sealed class PedGetOnCarState : PedStateBase
{
    /// <summary>
    /// A step without an entry here leaves the current animation running.
    /// </summary>
    static readonly Dictionary<Step, Key> steps = new()
    {
        [Step.OpenVehicleDoor] = Key.OpenVehicleDoorOutside, [Step.PullPeople] = Key.PullPeopleFromVehicle,
        [Step.EnterVehicle] = Key.EnterVehicle,
        [Step.AttackDriver] = Key.AttackDriver, [Step.ChangeSeat] = Key.ChangeSeat, [Step.CloseVehicleDoor] = Key.CloseVehicleDoorInside,
        [Step.OpenVehicleDoorFailed] = Key.OpenVehicleDoorOutsideFail, [Step.OpenVehicleDoorReject] = Key.OpenVehicleDoorOutsideReject,
    };

    public override bool IsOnGround => false;

    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        Animation.SetBodyIKWeight(0);
        Owner.SetColliderIsTrigger(true);
        Owner.DrivingComp.GuessDoor();
    }

    public override void OnExit()
    {
        Animation.SetBodyIKWeight(1);
        // A body already parented to its seat keeps the trigger collider, since it stays inside
        // the vehicle.
        if (Owner.DrivingComp.Seat?.Transform != Owner.Transform.Parent)
            Owner.SetColliderIsTrigger(false);
    }

    public override void UpdateSubState(int subStateId)
    {
        if (steps.TryGetValue((Step)subStateId, out var key))
            Animation.PlayFromStart(key);
    }
}
