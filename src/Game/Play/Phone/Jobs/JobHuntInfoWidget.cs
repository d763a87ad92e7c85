/*
 * Shows one job as a card and holds the values by which JobHuntPanel sorts and filters. SetData
 * looks the job up by its id, writes the labels and starts adding the tags, which appear as their
 * widgets become ready. JobHuntPanel then calls UpdateLeftTime on every update, but the labels
 * change at most once per second of server time. A click opens JobHuntDetailPanel and passes it
 * the job.
 */
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Phone.Jobs;

/// <summary>A job in the list. A click opens its details.</summary>
public sealed class JobHuntInfoWidget : UIWidget<JobHuntInfoWidgetView>
{
    readonly List<JobLabelWidget> tags = [];
    long shown = -1;

    public WorkApp? Data { get; private set; }

    /// <summary>
    /// Worked out from the clock at each read, so the filter sees the current state, while the
    /// order of the list dates from its sorting.
    /// </summary>
    public bool HasStarted => Data != null && WorkHours.Of(Data, DayTimeManager.GetServerTimeSeconds()).HasStarted;

    /// <summary>Distance in metres between the player and the job's location.</summary>
    public int Distance { get; private set; }

    public void SetData(int id)
    {
        // An unknown id leaves Data null, and JobHuntPanel.Fits then keeps the card out of the
        // list.
        if (!ConfigLoader.WorkAppMap.TryGetValue(id, out var work))
            return;
        Data = work;
        View.jobTitleLabel.Text = work.workName;
        // Measured only here, so it doesn't follow the player. Without a player it is 0, which
        // sorts the job as if it were nearest.
        Distance = PlayerManager.PlayerTransform is { } player
            ? (int)MathF.Round(Vector3.Distance(work.workCoordinate, player.Position)) : 0;
        View.recruiterLabel.Written = $"{LocalizationManager.GetString(work.employerName)} · {Distance} m";
        View.remunerationLabel.text = $"¥{MuiUtil.GetMoneyIntString(JobHuntPanel.PayOf(work))}";
        foreach (var tag in work.workTag.Split('|', StringSplitOptions.RemoveEmptyEntries))
            AddTag(tag).Forget();
        UpdateLeftTime();
    }

    public void UpdateLeftTime()
    {
        var now = DayTimeManager.GetServerTimeSeconds();
        if (Data == null || now == shown)
            return;
        shown = now;
        var hours = WorkHours.Of(Data, now);
        View.cdLabel.Text = hours.Label;
        View.countdownLabel.text = hours.Left(now);
    }

    protected override Task OnCreate()
    {
        View.JobHuntInfoWidget.IsStop = true;
        View.JobHuntInfoWidget.On<ClickEvent>(_ => OpenDetailPanel().Forget());
        return Task.CompletedTask;
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(tags);

    async Task AddTag(string name)
    {
        if (await UIManager.CreateWidget<JobLabelWidget>() is not { } tag)
            return;
        // A tag that arrives after the view is gone isn't in the list that OnClear clears, so it
        // is cleared here.
        if (!HasView)
        {
            tag.Clear();
            return;
        }
        tag.SetData(name);
        tags.Add(tag);
        View.jobLabelGroup.Add(tag.RootElement!);
    }

    async Task OpenDetailPanel()
    {
        if (Data is not { } work)
            return;
        AudioManager.PlayClickButtonSound();
        (await UIManager.Open<JobHuntDetailPanel>())?.SetData(work);
    }
}
