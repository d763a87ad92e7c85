namespace Veyra.Play.Matches;

/// <summary>Countdown at the start of a race. The players can't move until it ends.</summary>
public sealed class RaceModeCountDownPanel : UIPanel<RaceModeCountDownView>
{
    const string Count = "ShowCDGo";

    /// <summary>Time in seconds of the animation at which the players may start.</summary>
    const float Go = 3;

    bool isHeld;

    protected override Task OnOpen()
    {
        isHeld = true;
        Hold();
        // A driver who takes the seat late gets the vehicle's keys, which must wait as well.
        Listen(DrivingEvents.EnterDrivingCar, Hold);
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
        Release();
        await Frame.Delay(1.2f);
        if (HasView)
            UIManager.Close(this).Forget();
    }

    protected override void OnClose() => Release();

    void Hold()
    {
        if (isHeld)
            InputManager.EnterMode<CountDownMode>();
    }

    void Release()
    {
        isHeld = false;
        InputManager.ExitMode<CountDownMode>();
    }
}
