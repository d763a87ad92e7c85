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
        AudioManager.Play2DAudio("UI_Mission_Race_CountDown");
        InputManager.EnterMode<DisableAllMode>();
        isHeld = true;
        return Task.CompletedTask;
    }

    protected override async Task OnShow()
    {
        InitMotionState(Count);
        TryPlay(Count);
        // Whoever sees it late drives off with the others.
        for (var left = Go; left > 0 && !(MissionManager.editorDataHandler.RaceStartStamp is > 0 and var start && start <= DayTimeManager.GetServerTimeStamp()); left -= Time.Delta)
            await Frame.Next();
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
