namespace Veyra.Play.Matches;

/// <summary>Shows the seconds until a match begins. Hidden when the match only waits for players who are still loading.</summary>
public sealed class HudCountdownWidget : UIWidget<HudCountdownWidgetView>
{
    int clock = -1;

    protected override Task OnCreate()
    {
        Listen(MatchEvents.MatchChanged, Refresh);
        Refresh();
        return Task.CompletedTask;
    }

    protected override void OnClear() => TimeManager.CancelCountdown(clock);

    void Refresh()
    {
        TimeManager.CancelCountdown(clock);
        clock = TimeManager.StartCountdownByEndTime(StoreManager.MatchInfo.Data.EndStamp,
            left => View.coutdownLabel.text = left > 0 ? $"{left}" : "", null);
    }
}
