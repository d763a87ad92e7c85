using Veyra.Config;
using Veyra.Mirrors;

namespace Veyra.World.Interaction;

/// <summary>
/// Plays the timelines of the local player's interactions, handles their requests, and reports their progress to other clients.
/// </summary>
public sealed class PlayerTimelineComp : TimelineComp
{
    /// <summary>Seconds after the end of a key game's clip at which the timeline continues when the player has won the game.</summary>
    const double Behind = 0.01;

    static PlayerNewInteractComp? Interaction => PlayerManager.Controller.Alive()?.PlayerNewInteractComp;

    internal void TriggerEvent(TimelineEventParam param)
    {
        switch (param.eventType)
        {
            case ETimeLineEvent.OpenInteractUI:
                Interaction?.OperationOf(param.interactType)?.OpenUi();
                break;
            case ETimeLineEvent.CloseInteractUI:
                Interaction?.OperationOf(param.interactType)?.CloseUi();
                break;
            case ETimeLineEvent.SetTimelineTime:
                SetTime(param.setTime);
                break;
            case ETimeLineEvent.PauseTimeline:
                Pause();
                break;
            case ETimeLineEvent.InteractStart:
                Interaction?.InteractStart();
                break;
            case ETimeLineEvent.InteractEnd:
                Interaction?.InteractEnd();
                break;
            case ETimeLineEvent.TimelineEnd:
                var callback = timelineEndCallBack;
                timelineEndCallBack = null;
                Stop();
                callback?.Invoke();
                break;
            case ETimeLineEvent.SetLayerPlayerEnable when layerPlayer.Alive() is { } layers:
                layers.IsEnabled = param.setLayerPlayerEnable;
                break;
        }
    }

    /// <summary>Repeats the clip of a key game until it is won, then continues directly after the clip.</summary>
    internal void OnQte(TimelineEventParam param, double start, double end, bool isAtEnd)
    {
        if (Interaction?.OperationOf(param.interactType) is not { IsRunning: true } game)
            return;
        if (game.IsFinish())
            SetTime(end + Behind);
        else if (isAtEnd)
            SetTime(start);
    }

    public void PrepareDataForUpload(CustomActionClient custom)
    {
        custom.SetDirectorState((int)TimelineDirectorState);
        custom.SetTimelineTime((float)(Director.Alive()?.Time ?? 0));
        custom.SetTimelineAssetKey(timelineAssetId);
        custom.SetTimelineTargetEntityNetId(timelineTargetNetId);
    }
}
