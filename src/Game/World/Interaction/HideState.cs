using System.Numerics;
using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// The player has crept into something, where nobody sees him, until he moves.
public sealed class HideState : StillStateBase
{
    /// Seconds in which he climbs in or out, and metres that he goes over its edge meanwhile.
    const float ClimbTime = 0.7f, Edge = 0.85f;

    /// Others see him as long as they hear of this.
    internal const string Climb = "Animation/Transitions/Player/Interact/anim_chr_use_climb.asset";

    ulong place;
    Vector3 outside, inside;
    float climbed;
    bool isLeaving, isHidden;

    /// Before he begins: into which thing.
    public void Prepare(ulong place) => this.place = place;

    public override void OnEnter()
    {
        base.OnEnter();
        InputManager.EnterMode<HideMode>();
        (climbed, isLeaving, isHidden) = (0, false, false);
        outside = inside = Owner.Transform.Position;
        if (NetObjectManager.TryQuery(place, out var thing))
            inside = thing.Transform.Position;
        ShowClimb();
        NetCmd.StartHideInEntity(new StartHideReq { TargetEntity = place });
    }

    public override void OnUpdate(float deltaTime)
    {
        if (!isLeaving && (!NetObjectManager.TryQuery(place, out _) || isHidden && Push >= Still))
        {
            isLeaving = true;
            SetHidden(false);
            ShowClimb();
            // Its lid opens for everybody.
            NetCmd.StopHideInEntity(new StopHideReq());
        }
        if (isHidden)
            return;
        climbed = Math.Clamp(climbed + (isLeaving ? -deltaTime : deltaTime) / ClimbTime, 0, 1);
        var share = climbed * climbed * (3 - 2 * climbed);
        Owner.Motor.SetPosition(Vector3.Lerp(outside, inside, share) + Vector3.UnitY * (Edge * MathF.Sin(share * MathF.PI)));
        if (!isLeaving && climbed == 1)
        {
            SetHidden(true);
            Owner.SetCurrentInteractTransitionPath(null);
        }
        else if (isLeaving && climbed == 0)
            States.ChangeState<MoveState>();
    }

    /// However it ends, he is seen, stands beside it, and the thing is free.
    public override void OnExit()
    {
        base.OnExit();
        SetHidden(false);
        Owner.SetCurrentInteractTransitionPath(null);
        Animation.Stop(AnimLayers.Base);
        InputManager.ExitMode<HideMode>();
        Owner.SetPosition(outside);
        if (!isLeaving)
            NetCmd.StopHideInEntity(new StopHideReq());
    }

    void ShowClimb()
    {
        Animation.Play(Climb);
        Owner.SetCurrentInteractTransitionPath(Climb);
    }

    void SetHidden(bool value)
    {
        if (isHidden == value)
            return;
        isHidden = value;
        Owner.SetHidden(this, value);
    }
}
