using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// <summary>The player sits or lies on a piece of furniture that the server has reserved, until the player moves.</summary>
public sealed class AnimationSynchInteractState : StillStateBase
{
    /// <summary>Distance in metres in front of the seat at which the player stands before sitting down and after getting up.</summary>
    public const float BeforeSeat = 0.38f;

    InteractTransitionAssetItem? movements;
    ulong furniture;
    string playing = "";
    bool isSeated, isLeaving;

    /// <summary>Sets the animations and the furniture. Call it before entering the state.</summary>
    public void Prepare(InteractTransitionAssetItem movements, ulong furniture) =>
        (this.movements, this.furniture) = (movements, furniture);

    public override void OnEnter()
    {
        base.OnEnter();
        (isSeated, isLeaving) = (false, false);
        // The player already stands in front of the seat, so the walking animation ends at once.
        Animation.Stop(AnimLayers.Base);
        Play(PathOf(movements?.StartTransitionPath, movements?.Female_StartTransitionPath), SitStill);
    }

    public override void OnUpdate(float deltaTime)
    {
        if (isSeated && !isLeaving && Push >= Still || furniture != 0 && !NetObjectManager.TryQuery(furniture, out _))
            GetUp();
    }

    public override void OnExit()
    {
        base.OnExit();
        if (playing != "")
            Animation.SetTransitionEndEvent(playing, null);
        playing = "";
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
            var place = Owner.Transform.Position + Owner.Transform.Forward * BeforeSeat;
            Animation.Stop(AnimLayers.Base);
            States.ChangeState<MoveState>();
            Owner.SetPosition(place);
        });
    }

    void SitStill()
    {
        isSeated = true;
        Play(PathOf(movements?.LoopTransitionPath, movements?.Female_LoopTransitionPath), null);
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
