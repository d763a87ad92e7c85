/*
 * Takes the player into a vehicle: opening the door, dealing with a driver, boarding, then taking
 * the wheel, sliding across or shutting the door. OnEnter checks the seat, hooks up the animation
 * events and starts a state machine, which those events, animation ends and the answer to the pull
 * request move on. OnEnterCarEnd seats the player before the server has agreed, and AskForSeat
 * takes that back on a refusal. Fail is the way back to MoveState. OnExit releases what OnEnter
 * acquired, so a change to one usually needs a change to the other.
 */
using Veyra.Protocol;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

/// <summary>The player gets into a vehicle. Timelines define the steps; any failure leaves the player standing outside.</summary>
public sealed class GetOnCarState : VehicleStateBase
{
    /// <summary>Seconds after which the attempt fails.</summary>
    const float LongestTime = 8;

    /// <summary>
    /// Seconds until the player appears inside a vehicle that has no boarding animation. By then the player's collider is disabled.
    /// </summary>
    const float Vanishing = 0.3f;

    /// <summary>Distance in metres to the door above which the player is moved there first.</summary>
    const float Near = 2.5f;

    /// <summary>Percentage of NPC drivers who keep their door shut.</summary>
    const int Refusals = 51;

    readonly FastFsm<SubState, SubStateTrigger> subFsm = new();
    readonly HandOnDoor hand = new();
    readonly EventListener listener = new() { IsListening = false };
    /// <summary>
    /// Seconds since OnEnter, measured against both LongestTime and Vanishing.
    /// </summary>
    float time;
    /// <summary>
    /// True once the player sits on a seat other than the driver's. Seat 0 leads straight to
    /// DrivingCarState and leaves this false.
    /// </summary>
    bool isSeated;

    /// <summary>
    /// Registered once for the lifetime of the state object; OnEnter and OnExit only switch
    /// IsListening, so the event has no effect while another state is active.
    /// </summary>
    public GetOnCarState() => listener.Listen(PlayerEvents.ForceExitVehicle, TurnBack);

    public enum SubState
    {
        OpenVehicleDoor, PullPeople, EnterVehicle, AttackDriver, ChangeSeat, CloseVehicleDoor, OpenVehicleDoorFailed, OpenVehicleDoorReject
    }

    public enum SubStateTrigger { Enter, OpenVehicleDoorReject, OpenVehicleDoorFailed, PullPeople, AttackDriver, ChangeSeat, CloseDoor }

    /// <summary>
    /// Also false when the vehicle no longer exists.
    /// </summary>
    bool HasDriver => Car.Alive()?.Driver != null;

    public override int GetSubStateId() => subFsm.IsStarted ? (int)subFsm.CurrentState : 0;

    public override void OnInit()
    {
        subFsm.Configure(SubState.OpenVehicleDoor).OnEnter(Open).Permit(SubState.EnterVehicle, SubStateTrigger.Enter)
            .Permit(SubState.PullPeople, SubStateTrigger.PullPeople)
            .Permit(SubState.OpenVehicleDoorReject, SubStateTrigger.OpenVehicleDoorReject)
            .Permit(SubState.OpenVehicleDoorFailed, SubStateTrigger.OpenVehicleDoorFailed);
        // This step and the rejected one permit no further trigger. They end through Fail, after
        // their animation or at once if there is none.
        subFsm.Configure(SubState.OpenVehicleDoorFailed).OnEnter(() => PlayThen(Key.OpenVehicleDoorOutsideFail, Fail));
        subFsm.Configure(SubState.OpenVehicleDoorReject).OnEnter(() =>
        {
            (Car.Alive()?.Driver as MonsterController)?.FsmComp.GetState<HumanDrivingSubState>().Refuse();
            PlayThen(Key.OpenVehicleDoorOutsideReject, () =>
            {
                // The driver pulls the door shut again.
                CloseDoor();
                Fail();
            });
        });
        subFsm.Configure(SubState.PullPeople).OnEnter(() => PullOut().Forget()).Permit(SubState.CloseVehicleDoor, SubStateTrigger.CloseDoor)
            .Permit(SubState.EnterVehicle, SubStateTrigger.Enter);
        subFsm.Configure(SubState.EnterVehicle).OnEnter(Board).Permit(SubState.CloseVehicleDoor, SubStateTrigger.CloseDoor)
            .Permit(SubState.ChangeSeat, SubStateTrigger.ChangeSeat);
        subFsm.Configure(SubState.ChangeSeat).OnEnter(() =>
        {
            // The door is shut before the slide because this path ends in DrivingCarState and
            // never reaches the CloseVehicleDoor step.
            CloseDoor();
            SlideOver(() => States.ChangeState<DrivingCarState>());
        });
        subFsm.Configure(SubState.CloseVehicleDoor).OnEnter(PullShut);
    }

    public override void OnEnter()
    {
        base.OnEnter();
        time = 0;
        isSeated = false;
        if (Car.Alive() is not { } car || Seat is not { EnterPoint: { } entry } seat)
        {
            Fail();
            return;
        }
        InputManager.EnterMode<VehicleEnterStateMode>();
        listener.IsListening = true;
        // A player 3 metres from the enter point is put there first, one 2 metres away starts from
        // where they stand. Vehicles that board at once skip this at any distance.
        if (!car.Kind.BoardsAtOnce && System.Numerics.Vector3.Distance(entry.Position, Owner.Transform.Position) > Near)
            PutTo(entry);
        Animation.ChangeAnimationsBySeatIndex(SeatIndex, seat.seatHeight);
        // OnExit must remove each handler added here, otherwise it would run twice on the next
        // boarding.
        if (Owner.AnimationEvents is { } events)
        {
            events.onOpenDoor += OpenDoor;
            events.onOpenDoorEnd += OnOpenDoorEnd;
            events.onEnterCarEnd += OnEnterCarEnd;
            events.onEnterCarFail += Fail;
        }
        if (car.IsCarVehicle() && HasDriver)
            NetCmd.TrafficVehicleStop(new TrafficVehicleStopReq { VehicleEntity = car.NetId });
        // Vehicles that are not cars, or have no door at this seat, start with boarding, so the
        // lock check in Open does not apply to them.
        subFsm.Start(car.IsCarVehicle() && Door != null ? SubState.OpenVehicleDoor : SubState.EnterVehicle);
    }

    public override void OnUpdate(float deltaTime)
    {
        time += deltaTime;
        // Movement input cancels the attempt only while the door is being opened; in later steps
        // the player is committed.
        var hasChangedHisMind = Push > Still && Owner.PlayerGetOnVehicleComp.HasPushedAnew
            && subFsm.CurrentState == SubState.OpenVehicleDoor;
        if (Car.Alive() == null || time > LongestTime || hasChangedHisMind)
            Fail();
        else if (IsAtWreck)
            TurnBack();
        else if (!isSeated && time > Vanishing && Car is { Kind.BoardsAtOnce: true })
            OnEnterCarEnd();
    }

    public override void OnLateUpdate()
    {
        // The body must be in its final place before the hand is updated, because the hand's reach
        // is measured from the arm.
        if (isSeated)
            StayOnSeat();
        hand.Follow(subFsm.CurrentState is SubState.OpenVehicleDoor or SubState.CloseVehicleDoor);
    }

    public override void OnExit()
    {
        listener.IsListening = false;
        // Gives back a seat that is still only reserved for this player. A seat already occupied,
        // or reserved for someone else, is left alone.
        foreach (var seat in Car.Alive()?.seats ?? [])
            if (seat.seatStatus == SeatStatus.Registered && seat.registerId == Owner.NetId)
                seat.UnRegister();
        // The driver has waited for the player since OnEnter.
        if (Car.Alive() is { Driver: MonsterController })
            NetCmd.TrafficVehicleContinue(new TrafficVehicleContinueReq { VehicleEntity = Car!.NetId });
        hand.LetGo();
        Animation.StopTimeline();
        // The check in PlayThen cannot tell one boarding from the next, since the same state
        // object serves both. A leftover end event could therefore act on a later attempt.
        foreach (var key in new[] { Key.OpenVehicleDoorOutsideFail, Key.OpenVehicleDoorOutsideReject, Key.PullPeopleFromVehicle,
            Key.CloseVehicleDoorInside })
            Animation.SetTransitionEndEvent(key, null);
        if (Owner.AnimationEvents is { } events)
        {
            events.onOpenDoor -= OpenDoor;
            events.onOpenDoorEnd -= OnOpenDoorEnd;
            events.onEnterCarEnd -= OnEnterCarEnd;
            events.onEnterCarFail -= Fail;
        }
        InputManager.ExitMode<VehicleEnterStateMode>();
        EventManager.SendEvent(DrivingEvents.EVehicleRepairIng);
        base.OnExit();
    }

    /// <summary>The timeline moves the player, not the motor.</summary>
    public override void UpdateVelocity(PlayerMoveComp comp, ref System.Numerics.Vector3 velocity, float deltaTime) => velocity = default;

    void Open()
    {
        // The lock matters only for an empty driver's seat. With a driver inside, the door opens
        // and OnOpenDoorEnd decides what follows.
        if (Car!.VehicleStatusComp.IsLocked && !HasDriver)
            subFsm.Fire(SubStateTrigger.OpenVehicleDoorFailed);
        else if (Animation.PlayTimeline(Key.OpenVehicleDoorOutside, 0.1f) != null)
            hand.Take(Animation.FullBodyIk, Door, isRight: SeatIndex % 2 == 1, isInside: false);
    }

    void OnOpenDoorEnd()
    {
        // Only the driver's seat with someone in it needs a decision. A PlayerController or
        // PedController is not pulled out. For other drivers Next(100) yields 0 to 99: 0 to 50
        // means refusal, 51 to 99 means being pulled out.
        if (SeatIndex != 0 || !HasDriver)
            subFsm.Fire(SubStateTrigger.Enter);
        else if (Car!.Driver is PlayerController or Peds.PedController)
            Fail();
        else
            subFsm.Fire(Random.Shared.Next(100) < Refusals ? SubStateTrigger.OpenVehicleDoorReject : SubStateTrigger.PullPeople);
    }

    /// <summary>Pulls the driver out, then lets the player get in.</summary>
    async Task PullOut()
    {
        if (Car.Alive() is not { } car)
            return;
        if (!HasDriver)
        {
            subFsm.Fire(SubStateTrigger.Enter);
            return;
        }
        var answer = await NetCmd.PullFromVehicle(new PullFromVehicleReq
            { VehicleEntity = car.NetId, TargerSeatIndex = SeatIndex, SelfEntity = Owner.NetId });
        // The answer may arrive after the state was left, or during a later boarding of another
        // vehicle, so both the state and the vehicle are compared.
        if (States.CurrentState != this || Car != car)
            return;
        if (answer.IsOk())
            PlayThen(Key.PullPeopleFromVehicle, () => subFsm.Fire(SubStateTrigger.Enter));
        else
            Fail();
    }

    void Board()
    {
        // Nothing is played here; OnUpdate calls OnEnterCarEnd once Vanishing has passed.
        if (Car!.Kind.BoardsAtOnce)
            return;
        if (HasDoors)
            OpenDoor();
        // Without a timeline no onEnterCarEnd event would follow, so the step is completed
        // directly.
        if (Animation.PlayTimeline(Key.EnterVehicle, 0) == null)
            OnEnterCarEnd();
        else
            FilmVehicle();
    }

    void OnEnterCarEnd()
    {
        // The seat may have been taken during the animation. Since && binds tighter than ||, this
        // rejects a seat occupied by someone else or reserved for someone else, while the player's
        // own reservation passes.
        if (Car.Alive() is not { } car || Seat is not { } seat || seat.seatStatus == SeatStatus.Occupied && seat.User != Owner
            || seat.seatStatus == SeatStatus.Registered && seat.registerId != Owner.NetId)
        {
            Fail();
            return;
        }
        // Not awaited, but the request is built before the call returns, so it still reads this
        // state's seat index before any state change below.
        AskForSeat(car).Forget();
        if (SeatIndex == 0)
            States.ChangeState<DrivingCarState>();
        else
        {
            SitOn(seat);
            isSeated = true;
            // Sliding goes before shutting the door, because the ChangeSeat step shuts it itself.
            if (Driving.SlidesToWheel)
                subFsm.Fire(SubStateTrigger.ChangeSeat);
            else if (HasDoors && Door != null)
                subFsm.Fire(SubStateTrigger.CloseDoor);
            else
                States.ChangeState<PassengerCarState>();
        }
    }

    /// <summary>Asks the server for the seat. The player already sits, and stands up again if the server refuses.</summary>
    async Task AskForSeat(Vehicle car)
    {
        var answer = await NetCmd.OnVehicle(new OnVehicleReq { VehicleEntity = car.NetId,
            TargerSeatIndex = SeatIndex, SelfEntity = Owner.NetId,
            Position = car.Transform.Position.ToNetVec3() });
        // A refusal no longer matters if the player has meanwhile left this vehicle. Otherwise the
        // state that is current by then has to undo the boarding.
        if (answer.IsOk() || Driving.DrivingVehicle != car)
            return;
        MLog.Info?.Log(LogModule.Player + "GetOnCarState HandleOnCarRequest: " + answer.Error.msg);
        if (States.CurrentState is SeatedStateBase seated)
            seated.StandUp();
        else if (States.CurrentState == this)
            Fail();
    }

    void PullShut()
    {
        // The same hand as in Open, but isInside moves the grip to the inner face of the door.
        hand.Take(Animation.FullBodyIk, Door, isRight: SeatIndex % 2 == 1, isInside: true);
        PlayThen(Key.CloseVehicleDoorInside, () => States.ChangeState<PassengerCarState>());
        Animation.AddTransitionEventCallback(Key.CloseVehicleDoorInside, "CloseDoor", Shut);

        void Shut()
        {
            // Removes itself on the first call, so one animation shuts the door once.
            Animation.RemoveTransitionEventCallback(Key.CloseVehicleDoorInside, "CloseDoor", Shut);
            CloseDoor();
        }
    }

    /// <summary>Plays an animation and calls <paramref name="then"/> after it, or at once if there is none.</summary>
    void PlayThen(Key key, Action then)
    {
        if (Animation.Play(key) == null)
        {
            then();
            return;
        }
        Animation.SetNormalizedTime(key, 0);
        Animation.SetTransitionEndEvent(key, () =>
        {
            if (States.CurrentState == this)
                then();
        });
    }

    void TurnBack()
    {
        // A seated player has to leave the seat through StandUp; before that, breaking off the
        // attempt is enough.
        if (isSeated)
            StandUp();
        else
            Fail();
    }

    void Fail()
    {
        // The time limit, animation events and server answers can all call this, so later calls
        // must do nothing once the state has changed.
        if (States.CurrentState != this)
            return;
        // Only a player attached to a parent is moved back to the door; one still standing free
        // keeps their place.
        if (Seat?.EnterPoint.Alive() is { } entry && Owner.Transform.Parent != null)
            PutTo(entry);
        FilmPlayer();
        States.ChangeState<MoveState>();
        Driving.ExitCarFinish();
    }
}
