using Veyra.Protocol;

namespace Veyra.World.Peds;

/// Plays the timeline that runs in another player's own game, from where it is there.
public sealed class PedTimelineComp : TimelineComp, IUpdate
{
    /// <summary>Seconds that the player's own timeline must have gone back before this one follows. Less is the way of the news.</summary>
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

    /// <summary>The movement of a key game is repeated until the player has won.</summary>
    void Repeat(float time)
    {
        if (time == heard)
            return;
        heard = time;
        if (TimelineDirectorState == TimelineDirectorState.Playing && Director.Alive() is { } director && director.Time - time > Round)
            SetTime(time);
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
