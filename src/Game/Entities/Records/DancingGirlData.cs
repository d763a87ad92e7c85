/*
 * Derives from the dancer's id and timeline whether somebody is there and dancing, and sends an
 * event after a timeline message, changed or not.
 */
using Veyra.Framework.Manager;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

public partial class DancingGirlData
{
    public const int DancerDancingStateId = 1002;

    public bool HasDancingGirl => DancerId > 0;

    public bool IsDancingGirlDancing => HasDancingGirl && TimelineId == DancerDancingStateId;

    partial void OnUpdated(DancerTimelineProto message) => EventManager.SendEvent(EventId.DancingGirlStateChanged);
}
