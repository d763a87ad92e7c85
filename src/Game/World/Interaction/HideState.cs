using System.Numerics;
using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// <summary>The player hides inside an object, invisible to others, until the player moves.</summary>
public sealed class HideState : StillStateBase
{
    /// <summary>Seconds to climb in or out.</summary>
    const float ClimbTime = 0.7f;

    /// <summary>Height in metres of the object's edge that the player climbs over.</summary>
    const float Edge = 0.85f;

    /// <summary>
    /// Animation of climbing in and out. Other clients show a player at a hiding place only while this animation is reported.
    /// </summary>
    internal const string Climb = "Animation/Transitions/Player/Interact/anim_chr_use_climb.asset";

    ulong place;
    Vector3 outside, inside;
    float climbed;
    bool isLeaving, isHidden;

    /// <summary>True if something else, such as a teleport, has moved the player away from the object.</summary>
    bool IsElsewhere => Vector3.Distance(Owner.Transform.Position, inside) > Vector3.Distance(outside, inside) + 2 * Edge;

    /// <summary>Sets the object to hide in. Call it before entering the state.</summary>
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
        if (IsElsewhere)
        {
            // A teleport holds the player until the new place is loaded, and then ends the state itself.
            if (Owner.Motor.IsEnabled)
                States.ChangeState<MoveState>();
            return;
        }
        if (!isLeaving && (!NetObjectManager.TryQuery(place, out _) || isHidden && Push >= Still))
        {
            isLeaving = true;
            SetHidden(false);
            ShowClimb();
            // The server opens the lid for all players.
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

    /// <summary>
    /// Makes the player visible beside the object, or where a teleport has led, and releases the object, whatever ended the state.
    /// </summary>
    public override void OnExit()
    {
        base.OnExit();
        SetHidden(false);
        Owner.SetCurrentInteractTransitionPath(null);
        Animation.Stop(AnimLayers.Base);
        InputManager.ExitMode<HideMode>();
        if (!IsElsewhere)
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
