namespace Veyra.World.Animation;

/// <summary>Requests of a timeline to the interaction that it shows.</summary>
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
