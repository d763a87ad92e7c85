using Engine.Interface;

namespace Veyra.Play.Matches;

/// The clock of a race, and the player's own place.
public sealed class RaceInformationWidget : UIWidget<RaceInformationWidgetView>
{
    const int Start = 1, Stop = 2, Reset = 3;

    /// Milliseconds of server time at which the clock stood at 0; null while it stands still.
    long? since;

    /// <summary>Milliseconds of the local clock at which a countdown ends; null without one.</summary>
    long? ends;
    int shown = -1;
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
        View.remaingTimeNumberUnitLabelPro.Parent!.Style.Display = Display.None;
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
        if (ends is { } end)
            Show(end - Timer.GetTimeStampMilliSecond());
        else if (since is { } start)
            Show(DayTimeManager.GetServerTimeStamp() - start);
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

    /// Deliveries have no stopwatch.
    void ShowOrHide()
    {
        RootElement!.Style.Display = hasRank || hasClock ? Engine.Interface.Display.Flex : Engine.Interface.Display.None;
        View.remaingTimeNumberLabelPro.Style.Display = hasClock ? Engine.Interface.Display.Flex : Engine.Interface.Display.None;
    }

    /// Written only when a tenth has passed.
    void Show(long milliseconds)
    {
        var tenths = (int)Math.Max(milliseconds / 100, 0);
        if (tenths == shown)
            return;
        shown = tenths;
        View.remaingTimeNumberLabelPro.value = Places.TimeOf(tenths * 100L);
    }
}
