using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Phone.Jobs;

/// <summary>
/// Lists the jobs of the day with their hours and pay. Jobs that are open and near come first. The filters and the search can be combined.
/// </summary>
public sealed class JobHuntPanel : UIPanel<JobHuntView>
{
    /// <summary>Ranges of the pay filter in yuan per job.</summary>
    static readonly (int Least, int Most)[] pays = [(0, int.MaxValue), (0, 70), (70, 95), (95, int.MaxValue)];

    readonly List<JobHuntInfoWidget> widgets = [];
    int type, timeLiness, pay;
    string search = "";

    /// <summary>
    /// Returns the pay of a job in yuan, without tips. The server's figure comes first: a story pays less when it is played again.
    /// </summary>
    internal static int PayOf(WorkApp work) =>
        (TaskManager.TaskChains.TryGetValue(work.taskId, out var chain) && chain.Pay > 0 ? chain.Pay : work.workReward) / 100;

    protected override async Task OnOpen()
    {
        TakeInput<LockedInMode>();
        ListenInput(InputEventId.CloseLockedIn, CloseLockedIn);
        View.closeButton.onClick = CloseLockedIn;
        View.jobTypeDropdown.SetOptionList(["#FindJobAPP_1", "#FindJobAPP_2", "#FindJobAPP_3"], 0, "#FindJobAPP_4");
        View.timeLinessDropdown.SetOptionList(["#FindJobAPP_1", "#FindJobAPP_5", "#FindJobAPP_6"], 0, "#FindJobAPP_7");
        View.compensationDropdown.SetOptionList(["#FindJobAPP_1", "#FindJobAPP_8", "#FindJobAPP_14", "#FindJobAPP_9"], 0, "#FindJobAPP_10");
        View.jobTypeDropdown.onChange += chosen => Filter(() => type = chosen);
        View.timeLinessDropdown.onChange += chosen => Filter(() => timeLiness = chosen);
        View.compensationDropdown.onChange += chosen => Filter(() => pay = chosen);
        View.searchTextField.On<ValueChangedEvent<string>>(change => Filter(() => search = change.New ?? ""));
        await GetWork();
        if (HasView)
            RefreshWidgets();
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var card in widgets)
            card.UpdateLeftTime();
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(widgets);

    async Task GetWork()
    {
        var today = DayTimeManager.GetDayOfWeekFromSeconds();
        foreach (var work in ConfigLoader.WorkAppMap.Values.Where(work => WorkHours.IsOn(work, today) && IsOpen(work)))
            if (await UIManager.CreateWidget<JobHuntInfoWidget>() is { } card)
            {
                card.SetData(work.id);
                widgets.Add(card);
            }
        widgets.Sort(static (one, other) => (!one.HasStarted, one.Distance).CompareTo((!other.HasStarted, other.Distance)));
    }

    /// <summary>Returns whether the job is available, and no other missions must be completed first.</summary>
    static bool IsOpen(WorkApp work) => !TaskManager.TaskChains.TryGetValue(work.taskId, out var chain) || chain.EntryId != 0;

    void Filter(Action change)
    {
        change();
        RefreshWidgets();
    }

    void RefreshWidgets()
    {
        var list = View.jobListGridView;
        foreach (var card in widgets)
            if (card.RootElement!.Parent != null)
                list.RemoveElement(card.RootElement);
        var shown = widgets.FindAll(Fits);
        foreach (var card in shown)
            list.AddElement(card.RootElement!);
        View.noProductsGroup.IsShown = shown.Count == 0;
    }

    bool Fits(JobHuntInfoWidget card) => card.Data is { } work && (type == 0 || work.workType == type)
        && (timeLiness == 0 || card.HasStarted == (timeLiness == 1))
        && PayOf(work) >= pays[pay].Least && PayOf(work) <= pays[pay].Most
        && (search == "" || new[] { work.workName, work.employerName, work.workTag }.Any(text =>
            LocalizationManager.GetString(text).Contains(search, StringComparison.OrdinalIgnoreCase)));

    void CloseLockedIn()
    {
        if (UIManager.TryGetPanel<JobHuntDetailPanel>(PanelEnum.JobHuntDetail, out _))
            return;
        UIManager.Close(this).Forget();
    }
}
