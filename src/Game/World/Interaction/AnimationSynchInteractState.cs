using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// The player sits, or lies, on a piece of furniture that the server has given him, until he moves.
public sealed class AnimationSynchInteractState : StillStateBase
{
    /// Metres before its seat at which he stands before he sits down, and afterwards.
    public const float BeforeSeat = 0.38f;

    InteractTransitionAssetItem? movements;
    ulong furniture;
    string playing = "";
    bool isSeated, isLeaving;

    /// Before he begins: how it is done, and where.
    public void Prepare(InteractTransitionAssetItem movements, ulong furniture) => (this.movements, this.furniture) = (movements, furniture);

    public override void OnEnter()
    {
        base.OnEnter();
        (isSeated, isLeaving) = (false, false);
        // He stands before the seat already.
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

    /// What is missing is over at once, so nobody stays in it.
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
