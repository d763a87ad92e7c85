using Veyra.Protocol;

namespace Veyra.World.Peds;

/// <summary>Plays the timeline that another player's client is showing, at the same time position.</summary>
public sealed class PedTimelineComp : TimelineComp, IUpdate
{
    /// <summary>
    /// Seconds by which the other timeline must have jumped back before this one follows. Smaller differences are network delay.
    /// </summary>
    const double Round = 0.5;

    string further = "";
    float heard;

    public void OnUpdate(float deltaTime)
    {
        GoOn();
        if ((Owner as PedController)?.Data?.Action?.CustomAction is not { } told || (TimelineDirectorState)told.DirectorState is var state
            && state == TimelineDirectorState.None)
            return;
        if (state == TimelineDirectorState)
        {
            Repeat(told.TimelineTime);
            return;
        }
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

    /// <summary>Jumps back with the other timeline, which repeats a key game until the player has won.</summary>
    void Repeat(float time)
    {
        if (time == heard)
            return;
        heard = time;
        if (TimelineDirectorState == TimelineDirectorState.Playing && Director.Alive() is { } director && director.Time - time > Round)
            SetTime(time);
    }

    /// <summary>Continues a combo of blows. The reported value is a name and a counter, because the same blow can follow itself.</summary>
    void GoOn()
    {
        if ((Owner as PedController)?.Data?.Action?.CustomAction?.MeleeComboInputTargetName is not { } told || told == further)
            return;
        further = told;
        if (TimelineDirectorState == TimelineDirectorState.Playing && Director.Alive() is { } director)
            JumpTargetAsset.Jump(director, told.Split(' ')[0]);
    }
}
