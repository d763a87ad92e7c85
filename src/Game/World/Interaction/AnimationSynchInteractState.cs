using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// <summary>
/// The player sits, lies or stands at a piece of furniture that the server has reserved, until he moves. On most furniture he can change
/// the gesture by moving sideways, and do something there, such as smoking.
/// </summary>
public sealed class AnimationSynchInteractState : StillStateBase
{
    /// <summary>Distance in metres in front of the seat at which the player stands before sitting down and after getting up.</summary>
    public const float BeforeSeat = 0.38f;

    readonly EventListener listener = new() { IsListening = false };
    HeldInGesture held = null!;
    InteractTransitionAssetItem? movements;
    ulong furniture;
    string playing = "";
    bool isSeated, isLeaving, wasPushed;

    /// <summary>Number of the present gesture. 0 is the loop, with which each stay begins.</summary>
    int gesture;

    public AnimationSynchInteractState()
    {
        listener.ListenInput(InputEventId.SwitchForward, () => SwitchGesture(1));
        listener.ListenInput(InputEventId.SwitchBackward, () => SwitchGesture(-1));
        listener.ListenInput(InputEventId.Operate, Operate);
    }

    /// <summary>Whether the player stays on his feet, as at a bar.</summary>
    public bool IsStanding => movements is { StartTransitionPath: "" };

    public bool HasGestures => movements is { GesturePaths.Length: > 0 };

    /// <summary>Name of what the player can do here, such as smoking; empty if there is nothing.</summary>
    public string OperationName => movements?.OperationName ?? "";

    /// <summary>
    /// Returns the distance in metres before the furniture at which the player begins and ends. It is 0 where he doesn't sit down.
    /// </summary>
    public static float Before(InteractTransitionAssetItem movements) => movements.StartTransitionPath == "" ? 0 : BeforeSeat;

    /// <summary>Sets the animations and the furniture. Call it before entering the state.</summary>
    public void Prepare(InteractTransitionAssetItem movements, ulong furniture) =>
        (this.movements, this.furniture) = (movements, furniture);

    public override void OnEnter()
    {
        base.OnEnter();
        (isSeated, isLeaving, gesture) = (false, false, 0);
        listener.IsListening = wasPushed = true;
        held = new HeldInGesture(Owner.Transform);
        // The player already stands in front of the seat, so the walking animation ends at once.
        Animation.Stop(AnimLayers.Base);
        Play(PathOf(movements?.StartTransitionPath, movements?.Female_StartTransitionPath), SitStill);
    }

    public override void OnUpdate(float deltaTime)
    {
        var isPushed = Push >= Still;
        var isSideways = HasGestures && MathF.Abs(Input.MovementXy.X) > MathF.Abs(Input.MovementXy.Y);
        if (isSeated && !isLeaving && isPushed && !isSideways || furniture != 0 && !NetObjectManager.TryQuery(furniture, out _))
            GetUp();
        else if (isPushed && !wasPushed)
            InputManager.InputEvent.SendEvent(Input.MovementXy.X > 0 ? InputEventId.SwitchForward : InputEventId.SwitchBackward);
        wasPushed = isPushed;
    }

    public override void OnExit()
    {
        base.OnExit();
        if (playing != "")
            Animation.SetTransitionEndEvent(playing, null);
        playing = "";
        listener.IsListening = false;
        held.Show("");
        Owner.SetCurrentInteractTransitionPath(null);
        if (furniture != 0)
            NetCmd.ReleaseFurnitureInteractPoint(new ReleaseFurnitureInteractPointReq { EntityId = furniture });
        furniture = 0;
    }

    public void GetUp()
    {
        if (isLeaving)
            return;
        isLeaving = true;
        Play(PathOf(movements?.EndTransitionPath, movements?.Female_EndTransitionPath), () =>
        {
            var place = Owner.Transform.Position + Owner.Transform.Forward * (movements == null ? 0 : Before(movements));
            Animation.Stop(AnimLayers.Base);
            States.ChangeState<MoveState>();
            Owner.SetPosition(place);
        });
    }

    void SitStill()
    {
        isSeated = true;
        Play(gesture > 0 ? movements!.GesturePaths[gesture - 1]
            : PathOf(movements?.LoopTransitionPath, movements?.Female_LoopTransitionPath), null);
    }

    void SwitchGesture(int way)
    {
        if (!isSeated || isLeaving || !HasGestures)
            return;
        var count = movements!.GesturePaths.Length + 1;
        gesture = (gesture + way + count) % count;
        SitStill();
    }

    void Operate()
    {
        if (isSeated && !isLeaving && movements is { OperationPath: not "" and var path } && playing != path)
            Play(path, SitStill);
    }

    /// <summary>
    /// Plays an animation and calls <paramref name="atEnd"/> after it. If the animation is missing, the call comes at once, so that the
    /// player isn't stuck.
    /// </summary>
    void Play(string path, Action? atEnd)
    {
        if (playing != "")
            Animation.SetTransitionEndEvent(playing, null);
        playing = path;
        held.Show(path);
        if (path == "" || Animation.Play(path) is not { } movement)
        {
            playing = "";
            atEnd?.Invoke();
            return;
        }
        movement.NormalizedTime = 0;
        Owner.SetCurrentInteractTransitionPath(path);
        if (atEnd != null)
            Animation.SetTransitionEndEvent(path, () =>
            {
                if (States.CurrentState == this && playing == path)
                    atEnd();
            });
    }

    string PathOf(string? usual, string? female) =>
        (Owner.Data?.BaseInfo?.Gender == (uint)ConfigEnum.Gender.Female && !string.IsNullOrEmpty(female) ? female : usual) ?? "";
}
