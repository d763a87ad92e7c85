using Veyra.Config;
using Veyra.Protocol;
using Veyra.World.Interaction.Seats;

namespace Veyra.World.Interaction;

/// The player sits on something that lets him move on it.
[StandIn("movements for turning and shuffling on seats, and a server that lets one")]
public sealed class InteractState : StillStateBase, ISeated
{
    readonly EventListener listener = new() { IsListening = false };
    InteractWithSceneObj? seat;
    ulong thing;
    string playing = "";

    public InteractState()
    {
        listener.ListenInput(InputEventId.InteractionOnLeft, () => seat?.PressToMove(left: true).Forget());
        listener.ListenInput(InputEventId.InteractionOnRight, () => seat?.PressToMove(left: false).Forget());
        listener.ListenInput(InputEventId.InteractionOnLeave, () => seat?.PressToLeave().Forget());
    }

    public bool IsSeenFromFront => Vector3.Dot(Flat(Move.MoveForward), Flat(Owner.Transform.Forward)) < 0;

    /// Before he begins.
    public void Prepare(InteractWithSceneObj seat, ulong thing) => (this.seat, this.thing) = (seat, thing);

    public override void OnEnter()
    {
        base.OnEnter();
        listener.IsListening = true;
        seat?.Begin();
    }

    public override void OnExit()
    {
        base.OnExit();
        listener.IsListening = false;
        if (playing != "")
            Animation.SetTransitionEndEvent(playing, null);
        (playing, seat) = ("", null);
        NetCmd.StopInteract(new StopInterActReq { SourceEntity = Owner.NetId, TargetEntity = thing }).Forget();
    }

    public async Task<bool> Ask(ConfigEnum.ActionType action)
    {
        var asking = seat;
        var answer = await NetCmd.StartInteract(new StartInterActReq
            { SourceEntity = Owner.NetId, TargetEntity = thing, TargetType = 1, ActionType = (int)action });
        return answer.IsOk() && seat == asking;
    }

    public void Play(ConfigEnum.ActionType action, Action atEnd)
    {
        Animation.SetInteractKey(action);
        playing = ConfigLoader.ActionMapMap.GetValueOrDefault((int)action)?.animationName ?? "";
        if (playing != "" && Animation.Play(playing) != null)
            Animation.SetTransitionEndEvent(playing, atEnd);
        else
            atEnd();
    }

    public void Leave() => States.ChangeState<MoveState>();
}
