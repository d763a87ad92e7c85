using Veyra.Protocol;

namespace Veyra.World.Peds;

/// Plays the timeline that runs in another player's own game, from where it is there.
public sealed class PedTimelineComp : TimelineComp, IUpdate
{
    string further = "";

    public void OnUpdate(float deltaTime)
    {
        GoOn();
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

    /// He strikes again: a name and a number, since the same blow can follow on itself.
    void GoOn()
    {
        if ((Owner as PedController)?.Data?.Action?.CustomAction?.MeleeComboInputTargetName is not { } told || told == further)
            return;
        further = told;
        if (TimelineDirectorState == TimelineDirectorState.Playing && Director.Alive() is { } director)
            JumpTargetAsset.Jump(director, told.Split(' ')[0]);
    }
}
