using Veyra.Base.Authored;

namespace Veyra.Play.Missions;

/// <summary>Lists the goals of a mission under a title: counts, clocks, bars and money.</summary>
public sealed class HudMissionTargetWidget : UIWidget<HudMissionTargetWidgetView>
{
    /// <summary>Lines by the id of their variable, in the order in which they were added.</summary>
    readonly Dictionary<string, IMissionLine> lines = [];
    HudMissionTargetTitleWidget? titleWidget;
    bool hasTitle;

    readonly List<HudMissionTimerWidget> timers = [];
    readonly List<UIWidget> goals = [];

    /// <summary>Position of this list on the screen. It only shows lines that belong there.</summary>
    public DisplayPosition HudPosition { get; set; }

    public void ShowUI(List<MissionUiPanelData> dataList)
    {
        foreach (var data in dataList)
        {
            if (data.DisplayPosition != HudPosition)
                continue;
            if (data.UiShowType == MissionUiShowType.Title)
            {
                titleWidget?.SetTitle(data.TextContent);
                hasTitle = true;
            }
            else if (lines.TryGetValue(data.variableGuid, out var known))
                known.UpdateNetData(data);
            else if (Make(data.UiShowType) is { } line)
            {
                lines[data.variableGuid] = line;
                View.missionTargetListGroup.Add(line.Root);
                line.SetEditorData(data);
            }
        }
        ChangeBackgroundOpacity();
    }

    public void RefreshUI(MissionUiPanelData data)
    {
        if (data.DisplayPosition == HudPosition && lines.TryGetValue(data.variableGuid, out var line))
            line.UpdateNetData(data);
    }

    public void ClearUI(List<string> variableGuids)
    {
        foreach (var guid in variableGuids)
            if (lines.Remove(guid, out var line))
                Remove(line);
        if (lines.Count == 0)
            hasTitle = false;
        ChangeBackgroundOpacity();
    }

    public void ClearAll() => ClearUI([.. lines.Keys]);

    protected override async Task OnCreate()
    {
        titleWidget = await UIManager.CreateWidget<HudMissionTargetTitleWidget>();
        // Load the widgets of all lines now, because lines are later created without waiting.
        await Task.WhenAll(UIManager.PreloadWidget<HudMissionValueWidget>(), UIManager.PreloadWidget<HudMissionFractionWidget>(),
            UIManager.PreloadWidget<HudMissionProgressBarWidget>(), UIManager.PreloadWidget<HudMissionTimerWidget>(),
            UIManager.PreloadWidget<HudMissionStepWidget>(), UIManager.PreloadWidget<MissionStepPointWidget>(),
            UIManager.PreloadWidget<RacingRankingWidget>());
        if (!HasView)
            return;
        if (titleWidget?.RootElement is { } title)
            View.missionTargetListGroup.Add(title);
        Listen(MissionEvents.GoalsChanged, ShowGoals);
        Listen(MissionEvents.ClearCurMissionData, ShowGoals);
        ShowGoals();
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var line in lines.Values)
            line.Update(deltaTime);
        foreach (var timer in timers)
            timer.Update(deltaTime);
    }

    protected override void OnClear()
    {
        foreach (var line in lines.Values)
            line.Clear();
        lines.Clear();
        titleWidget?.Clear();
        ClearGoals();
    }

    void ClearGoals()
    {
        foreach (var goal in goals)
            View.missionTargetListGroup.TryRemove(goal.RootElement!);
        MuiUtil.ClearWidgets(goals);
        timers.Clear();
    }

    /// <summary>Creates the widgets of all goals again. Only the list at the default position shows them.</summary>
    void ShowGoals()
    {
        ClearGoals();
        if (HudPosition == DisplayPosition.Default)
        {
            var data = MissionManager.displayData.goalData;
            foreach (var timer in data.Timers)
                if (Add<HudMissionTimerWidget>() is { } clock)
                {
                    clock.SetMissionGoalTimer(timer);
                    timers.Add(clock);
                }
            foreach (var count in data.Counts)
                Add<HudMissionFractionWidget>()?.SetMissionGoalCount(count);
            foreach (var round in data.Rounds)
                Add<HudMissionStepWidget>()?.SetMissionGoalRound(round);
        }
        ChangeBackgroundOpacity();

        T? Add<T>() where T : UIWidget, new()
        {
            if (UIManager.CreateWidgetSync<T>() is not { RootElement: { } root } widget)
                return null;
            goals.Add(widget);
            View.missionTargetListGroup.Add(root);
            return widget;
        }
    }

    static IMissionLine? Make(MissionUiShowType how) => how switch
    {
        MissionUiShowType.ProgressBarTime or MissionUiShowType.ProgressBarValue =>
            UIManager.CreateWidgetSync<HudMissionProgressBarWidget>(),
        MissionUiShowType.TextTime or MissionUiShowType.Text or MissionUiShowType.Money or MissionUiShowType.RaceTimeToggle =>
            UIManager.CreateWidgetSync<HudMissionValueWidget>(),
        MissionUiShowType.RacePlayerRank => UIManager.CreateWidgetSync<RacingRankingWidget>(),
        MissionUiShowType.Fraction => UIManager.CreateWidgetSync<HudMissionFractionWidget>(),
        _ => null,
    };

    void Remove(IMissionLine line)
    {
        View.missionTargetListGroup.TryRemove(line.Root);
        line.Clear();
    }

    /// <summary>Hides the widget while it is empty.</summary>
    void ChangeBackgroundOpacity()
    {
        titleWidget?.ToggleDisplay(hasTitle);
        RootElement!.IsShown = lines.Count + goals.Count > 0 || hasTitle;
    }
}
