using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.World.Interaction.Seats;

namespace Veyra.World.Interaction;

/// <summary>
/// The player sits on a seat with several places. Left and right move the player along it; forwards and backwards end the state.
/// </summary>
public sealed class InteractState : StillStateBase, ISeated
{
    readonly EventListener listener = new() { IsListening = false };
    RoomySeat? seat;
    InteractWithSceneObj? sitting;
    (Vector3 Position, System.Numerics.Quaternion Turn) from;
    string playing = "";
    bool wasPushed;

    public InteractState() => listener.ListenInput(InputEventId.InteractionOnLeave, () => sitting?.PressToLeave().Forget());

    public bool IsSeenFromFront => Vector3.Dot(Flat(Move.MoveForward), Flat(Owner.Transform.Forward)) < 0;

    /// <summary>Sets the seat. Call it before entering the state.</summary>
    public void Prepare(RoomySeat seat) => (this.seat, sitting) = (seat, seat.Take(this));

    public override void OnEnter()
    {
        base.OnEnter();
        listener.IsListening = wasPushed = true;
        from = (Owner.Transform.Position, Owner.Transform.Rotation);
        // The player already stands in front of the seat, so the walking animation ends at once.
        Animation.Stop(AnimLayers.Base);
        sitting?.Begin();
    }

    public override void OnUpdate(float deltaTime)
    {
        if (seat.Alive() == null || sitting == null)
        {
            Leave();
            return;
        }
        var isPushed = Push >= Still;
        if (isPushed && MathF.Abs(Input.MovementXy.X) <= MathF.Abs(Input.MovementXy.Y))
            sitting.PressToLeave().Forget();
        else if (isPushed && !wasPushed)
            sitting.PressToMove(left: Input.MovementXy.X < 0).Forget();
        wasPushed = isPushed;
        var (_, position, turn) = seat!.At(sitting.Place);
        if (sitting.IsSitting)
            from = (position, turn);
        var share = playing == "" ? 1 : Moved(Animation.GetNormalizedTime(playing));
        Owner.Motor.SetPositionAndRotation(Vector3.Lerp(from.Position, position, share),
            System.Numerics.Quaternion.Slerp(from.Turn, turn, share));
    }

    public override void OnExit()
    {
        base.OnExit();
        listener.IsListening = false;
        if (playing != "")
            Animation.SetTransitionEndEvent(playing, null);
        NetCmd.StopInteract(new StopInterActReq { SourceEntity = Owner.NetId, TargetEntity = ThingAt(sitting?.Place ?? 0) }).Forget();
        (playing, seat, sitting) = ("", null, null);
    }

    public async Task<bool> Ask(ConfigEnum.ActionType action, int place)
    {
        var asking = sitting;
        var answer = await NetCmd.StartInteract(new StartInterActReq
            { SourceEntity = Owner.NetId, TargetEntity = ThingAt(place), TargetType = 1, ActionType = (int)action });
        return answer.IsOk() && sitting == asking;
    }

    public void Play(ConfigEnum.ActionType action, Action atEnd)
    {
        Animation.SetInteractKey(action);
        if (playing != "")
            Animation.SetTransitionEndEvent(playing, null);
        playing = ConfigLoader.ActionMapMap.GetValueOrDefault((int)action)?.animationName ?? "";
        if (playing != "" && Animation.Play(playing) is { } movement)
        {
            movement.NormalizedTime = 0;
            Animation.SetTransitionEndEvent(playing, atEnd);
            return;
        }
        playing = "";
        atEnd();
    }

    public void Leave()
    {
        var place = Owner.Transform.Position + Owner.Transform.Forward * AnimationSynchInteractState.BeforeSeat;
        Animation.Stop(AnimLayers.Base);
        States.ChangeState<MoveState>();
        Owner.SetPosition(place);
    }

    ulong ThingAt(int place) => seat.Alive() is { } known ? known.At(place).Thing : 0;

    /// <summary>
    /// Returns the share of the way along the seat that the player has covered at an animation time from 0 to 1. The player moves in two
    /// steps, as in the animation.
    /// </summary>
    static float Moved(float time)
    {
        var goes = Math.Clamp(time, 0, 1) * 2;
        var (whole, part) = goes < 1 ? (0, goes) : (1, goes - 1);
        return (whole + part * part * (3 - 2 * part)) / 2;
    }
}
