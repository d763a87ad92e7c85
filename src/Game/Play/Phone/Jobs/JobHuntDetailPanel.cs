/*
 * Shows one job in two stages: the caller opens the panel, then passes the job to SetData. SetData
 * writes the fixed labels at once and starts ConfigureDescription, which adds the text sections as
 * their widgets become ready. OnUpdate rewrites the opening hours when the server's second
 * changes, and does nothing before a job is set.
 */
using Veyra.Config;

namespace Veyra.Play.Phone.Jobs;

/// <summary>Shows the details of a job and can mark its location on the map.</summary>
public sealed class JobHuntDetailPanel : UIPanel<JobHuntDetailView>
{
    readonly List<JobDescriptionWidget> texts = [];
    WorkApp? work;
    /// <summary>
    /// Server time for which the hours were last written; SetData sets -1, which differs from the
    /// current time, so the next update writes them for the new job.
    /// </summary>
    long shown;

    public void SetData(WorkApp data)
    {
        work = data;
        shown = -1;
        View.jobTitleLabel.Text = data.workName;
        View.remunerationLabel.text = $"¥{MuiUtil.GetMoneyIntString(JobHuntPanel.PayOf(data))}";
        View.adressLabel.Text = data.workPlace;
        View.skillConLabel.Text = data.workDemand;
        ConfigureDescription().Forget();
    }

    protected override Task OnOpen()
    {
        ListenInput(InputEventId.CloseLockedIn, Leave);
        View.redirectLabel.Text = "#FindJobAPP_15";
        View.pinpointButton.onClick = () => TrackOnMap().Forget();
        View.backButton.onClick = Leave;
        return Task.CompletedTask;
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(texts);

    protected override void OnUpdate(float deltaTime)
    {
        var now = DayTimeManager.GetServerTimeSeconds();
        if (work == null || now == shown)
            return;
        shown = now;
        var hours = WorkHours.Of(work, now);
        View.cdLabel.Text = hours.Label;
        View.countdownLabel.text = hours.Left(now);
    }

    /// <summary>Returns the employer's name and what is said about him.</summary>
    static string Employer(WorkApp work) => Phrase.Of("{0}：{1}", Phrase.Of(work.employerName), Phrase.Of(work.employerDescribe));

    void Leave() => UIManager.Close(this).Forget();

    async Task ConfigureDescription()
    {
        foreach (var (title, text) in new[] { ("#FindJobAPP_11", work!.workDescribe), ("#FindJobAPP_12", Employer(work)) })
            if (await UIManager.CreateWidget<JobDescriptionWidget>() is { } part)
            {
                // The view can be gone once the widget is ready. The widget isn't in the list yet,
                // so OnClear can't reach it and it must be cleared here.
                if (!HasView)
                {
                    part.Clear();
                    return;
                }
                part.SetData(title, text);
                texts.Add(part);
                View.jobDetailScrollView.AddElement(part.RootElement!);
            }
    }

    /// <summary>Opens the map with the job's location. The job panel is closed first, because both use the same keys.</summary>
    async Task TrackOnMap()
    {
        // Read before the first await, so the destination stays that of the job shown at the
        // click, even if SetData replaces it meanwhile.
        var place = work!.workCoordinate;
        await UIManager.Close(PanelEnum.JobHunt);
        Leave();
        await UIManager.Open<MapPanel>();
        MapManager.SetCustomDestination(place);
    }
}
