namespace Veyra.Play.Matches;

/// Three, two, one, go. Until then all stand still.
public sealed class RaceModeCountDownPanel : UIPanel<RaceModeCountDownView>
{
    const string Count = "ShowCDGo";

    /// Of the count, the seconds after which they may drive.
    const float Go = 3;

    bool isHeld;

    protected override Task OnOpen()
    {
        InputManager.EnterMode<DisableAllMode>();
        isHeld = true;
        return Task.CompletedTask;
    }

    protected override async Task OnShow()
    {
        // Whoever sees it late drives off with the others.
        var left = MissionManager.editorDataHandler.RaceStartStamp is > 0 and var start ? Math.Max((start - DayTimeManager.GetServerTimeStamp()) / 1000f, 0) : Go;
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
        Release();
        await Frame.Delay(1.2f);
        if (HasView)
            UIManager.Close(this).Forget();
    }

    protected override void OnClose() => Release();

    void Release()
    {
        if (!isHeld)
            return;
        isHeld = false;
        InputManager.ExitMode<DisableAllMode>();
    }
}
