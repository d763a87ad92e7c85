/*
 * Translates the chosen event type into a delegate that calls one method of the character's events
 * object, and hands it to a NoticeClip. The choice is made in CreateBehaviour, so a later change
 * of the field doesn't reach a behaviour that exists already.
 */
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Raises an event about a vehicle, such as an opened door, on the body of the character.</summary>
public sealed class AnimationEventsAsset : TimelineClipAsset
{
    public AnimationEventType animationEventType;

    public enum AnimationEventType
    {
        /// <summary>
        /// ChangeSeatEnd has no case of its own in CreateBehaviour but uses the default one, which
        /// a newly added value would also get.
        /// </summary>
        EnterCarEnd, PullFromVehicle, PushFromVehicle, HitByCopilot, OpenDoor, OpenDoorEnd, EnterCarFail, ChangeSeatEnd,
    }

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new NoticeClip(animationEventType switch
    {
        AnimationEventType.EnterCarEnd => static events => events.OnEnterCarEnd(),
        AnimationEventType.PullFromVehicle => static events => events.OnPullFromVehicle(),
        AnimationEventType.PushFromVehicle => static events => events.OnPushFromVehicle(),
        AnimationEventType.HitByCopilot => static events => events.OnHitByCopilot(),
        AnimationEventType.OpenDoor => static events => events.OnOpenDoor(),
        AnimationEventType.OpenDoorEnd => static events => events.OnOpenDoorEnd(),
        AnimationEventType.EnterCarFail => static events => events.OnEnterCarFail(),
        _ => static events => events.OnChangeSeatEnd(),
    });
}
