namespace Veyra.World.Animation;

/// What a timeline asks of the interaction that it shows.
public enum ETimeLineEvent
{
    None,
    OpenInteractUI,
    CloseInteractUI,
    SetTimelineTime,
    PauseTimeline,
    InteractStart,
    InteractEnd,
    TimelineEnd,
    TimelineStart,
    InteractQte,
    SetLayerPlayerEnable,
}
