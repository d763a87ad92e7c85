namespace Veyra.Play.Matches;

/// <summary>Countdown at the start of a race. The players can't move until it ends.</summary>
public sealed class RaceModeCountDownPanel : UIPanel<RaceModeCountDownView>
{
    const string Count = "ShowCDGo";

    /// <summary>Time in seconds of the animation at which the players may start.</summary>
    const float Go = 3;

    protected override Task OnOpen()
    {
        TakeInput<DisableAllMode>(showsCursor: false);
        return Task.CompletedTask;
    }

    protected override async Task OnShow()
    {
        // Players who see the countdown late start at the same time as the others.
        var left = MissionManager.editorDataHandler.RaceStartStamp is > 0 and var start
            ? Math.Max((start - DayTimeManager.GetServerTimeStamp()) / 1000f, 0) : Go;
        if (left > Go)
        {
            await Frame.Delay(left - Go);
            left = Go;
        }
        if (!HasView)
            return;
        AudioManager.Play2DAudio("UI_Mission_Race_CountDown");
        InitMotionState(Count);
        TryPlay(Count, from: Go - left);
        await Frame.Delay(left);
        ReturnInput();
        await Frame.Delay(1.2f);
        if (HasView)
            UIManager.Close(this).Forget();
    }
}
