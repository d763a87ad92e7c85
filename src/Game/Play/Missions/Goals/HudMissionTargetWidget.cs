using Veyra.Base.Authored;

namespace Veyra.Play.Missions;

/// <summary>Lists the goals of a mission under a title: counts, clocks, bars and money.</summary>
public sealed class HudMissionTargetWidget : UIWidget<HudMissionTargetWidgetView>
{
    /// <summary>Lines by the id of their variable, in the order in which they were added.</summary>
    readonly Dictionary<string, IMissionLine> lines = [];
    HudMissionTargetTitleWidget? titleWidget;

    readonly List<HudMissionTimerWidget> timers = [];
    readonly List<UIWidget> goals = [];

    /// <summary>Position of this list on the screen. It only shows lines that belong there.</summary>
    public DisplayPosition HudPosition { get; set; }

    /// <summary>
    /// Adds lines, or refreshes those that are there already. The title is replaced, or disappears if there is no new one.
    /// </summary>
    public void ShowUI(List<MissionUiPanelData> dataList)
    {
        titleWidget?.ToggleDisplay(false);
        foreach (var data in dataList)
        {
            if (data.DisplayPosition != HudPosition)
                continue;
            MLog.Info?.Log(LogModule.Mission + $"mission -- Show Data - create widget - guid: {data.variableGuid}");
            if (data.UiShowType == MissionUiShowType.Title)
            {
                titleWidget?.SetTitle(data.TextContent);
                titleWidget?.ToggleDisplay(true);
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
        {
            MLog.Debug?.Log(LogModule.Mission + $"mission -- clear variable: {guid}");
            if (lines.Remove(guid, out var line))
                Remove(line);
        }
        ChangeBackgroundOpacity();
    }

    public void ClearAll()
    {
        titleWidget?.ToggleDisplay(false);
        ClearUI([.. lines.Keys]);
    }

    public void PlayShowMotion() => TryPlay("ShowHudMissionTargetWidget");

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
        titleWidget?.ToggleDisplay(false);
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

    /// <summary>Hides the widget while it has no goals and no values. A title or the place in a race alone doesn't count.</summary>
    void ChangeBackgroundOpacity() =>
        RootElement!.IsShown = goals.Count > 0 || lines.Values.Any(static line => line is not RacingRankingWidget);
}
