using Veyra.Protocol;

namespace Veyra.World.Peds;

/// Plays the timeline that runs in another player's own game, from where it is there.
public sealed class PedTimelineComp : TimelineComp, IUpdate
{
    public void OnUpdate(float deltaTime)
    {
        if ((Owner as PedController)?.Data?.Action?.CustomAction is not { } told || (TimelineDirectorState)told.DirectorState is var state
            && (state == TimelineDirectorState || state == TimelineDirectorState.None))
            return;
        SetTime(told.TimelineTime);
        if (state == TimelineDirectorState.Pause)
            Pause();
        else if (state == TimelineDirectorState.Stop)
            Stop();
        else if (told.TimelineAssetKey == timelineAssetId && told.TimelineTargetEntityNetId == timelineTargetNetId)
            Continue();
        else
        {
            Play(told.TimelineAssetKey, told.TimelineTargetEntityNetId);
            SetTime(told.TimelineTime);
        }
    }
}
