/*
 * Derives the dancer's state from the mirrored IDs and announces each update game-wide. The event
 * has no payload and is sent even if nothing differs, so handlers must read the state themselves.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class DancingGirlData
{
    public const int DancerDancingStateId = ClubRules.Dancing;

    public bool HasDancingGirl => DancerId > 0;

    public bool IsDancingGirlDancing => HasDancingGirl && TimelineId == DancerDancingStateId;

    partial void OnUpdated(DancerTimelineProto message) => EventManager.SendEvent(EntityEvents.DancingGirlStateChanged);
}
