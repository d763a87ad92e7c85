namespace Veyra.Play.Matches;

/// <summary>Shows the clock of a race and the player's place.</summary>
public sealed class RaceInformationWidget : UIWidget<RaceInformationWidgetView>
{
    /// <summary>Actions of the event <see cref="MissionEvents.ToggleRaceTime"/>.</summary>
    const int Start = 1, Stop = 2, Reset = 3;

    /// <summary>Server time in milliseconds at which the clock started; null while it is stopped.</summary>
    long? since;

    /// <summary>Local time in milliseconds at which the countdown ends; null if there is none.</summary>
    long? ends;

    /// <summary>Milliseconds that the clock shows.</summary>
    long shown;
    bool hasRank, hasClock;

    public void UpdateSelfRank(int rank)
    {
        View.raceRankingLabelPro.value = rank > 0 ? $"{rank}" : "";
        View.raceRankingSuffixLabelPro.value = rank > 0 ? Places.SuffixOf(rank) : "";
        hasRank = rank > 0;
        ShowOrHide();
    }

    protected override Task OnCreate()
    {
        View.remaingTimeNumberUnitLabelPro.Parent!.IsShown = false;
        View.raceRankingLabelPro.value = View.raceRankingSuffixLabelPro.value = "";
        Show(0);
        ShowOrHide();
        Listen(MissionEvents.ToggleRaceTime, ToggleRaceTime);
        Listen(MissionEvents.SetRaceCountdown, ShowCountdown);
        var data = MissionManager.editorDataHandler;
        if (data is { RaceStartStamp: not 0, RaceTimeToggleValue: not 0 })
            ToggleRaceTime(data.RaceStartStamp, data.RaceTimeToggleValue);
        else if (data.RaceCountdownValue != 0)
            ShowCountdown(data.RaceCountdownStamp, data.RaceCountdownValue);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        var now = Math.Max(ends - Timer.GetTimeStampMilliSecond() ?? DayTimeManager.GetServerTimeStamp() - since ?? shown, 0);
        if (Math.Abs(now - shown) >= MissionTime.Pause || now == 0 && shown > 0)
            Show(now);
    }

    void ToggleRaceTime(long startStamp, int toggle)
    {
        ends = null;
        since = toggle switch { Start => startStamp, Reset => DayTimeManager.GetServerTimeStamp(), Stop => null, _ => since };
        hasClock = true;
        ShowOrHide();
    }

    void ShowCountdown(long timestamp, int milliseconds)
    {
        ends = timestamp + milliseconds;
        hasClock = true;
        ShowOrHide();
    }

    /// <summary>Hides the widget, or its clock, while there is nothing to show. Deliveries have no clock.</summary>
    void ShowOrHide()
    {
        RootElement!.IsShown = hasRank || hasClock;
        View.remaingTimeNumberLabelPro.IsShown = hasClock;
    }

    void Show(long milliseconds)
    {
        shown = milliseconds;
        View.remaingTimeNumberLabelPro.value = MissionTime.Format(shown);
    }
}
