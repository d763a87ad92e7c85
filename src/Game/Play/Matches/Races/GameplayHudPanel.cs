/*
 * Shows the state of a running match and keeps it up to date from two directions. The mission
 * handler calls the IMissionHud methods with lines of data, while events bring income, speed
 * ratings and combos. Places and income arrive separately, so each is stored and ShowRanking joins
 * them with the list of players whenever either changes. OnOpen registers the panel with the
 * handler only once its widgets exist, and then shows the data that had arrived before.
 */
using Veyra.Base.Authored;

namespace Veyra.Play.Matches;

/// <summary>HUD of a race or a delivery: place, clock, ranking, map and goals.</summary>
public sealed class GameplayHudPanel : UIPanel<GameplayHudView>, IMissionHud
{
    const int MaxRankNum = 8;

    /// <summary>Seconds for which the praise for a delivery is shown.</summary>
    const float ComboLife = 3;

    /// <summary>
    /// Holds the widgets that live as long as the panel, including those in rows, targets and self,
    /// so that they are updated and cleared in one place. Only the floating incomes are kept apart,
    /// because they end earlier.
    /// </summary>
    readonly List<UIWidget> widgets = [];
    readonly List<GamePlayRankingInfoWidget> rows = [];
    readonly HudMissionTargetWidget?[] targets = new HudMissionTargetWidget?[2];
    RaceInformationWidget? self;
    readonly List<EarnIncomeTipsWidget> income = [];
    /// <summary>
    /// Both lists follow the order of the players, team by team, as in gameInfo.teamList: the same
    /// index means the same player.
    /// </summary>
    IReadOnlyList<int> places = [], earned = [];
    float comboTime;

    public void UpdateMissionData(MissionUiPanelData data)
    {
        // Ranking lines go to the ranking only. Money lines go to the goals and, further down, to
        // the ranking as well.
        if (data.UiShowType == MissionUiShowType.RacePlayerRank)
            ShowRanking(data);
        else
            foreach (var target in targets)
                target?.RefreshUI(data);
        if (data.UiShowType == MissionUiShowType.Money)
            ShowMoney(data);
    }

    public void ShowMissionData(List<MissionUiPanelData> data)
    {
        foreach (var money in data.FindAll(static line => line.UiShowType == MissionUiShowType.Money))
            ShowMoney(money);
        foreach (var ranking in data.FindAll(static line => line.UiShowType == MissionUiShowType.RacePlayerRank))
            ShowRanking(ranking);
        // Money stays in these lines, as in UpdateMissionData, because goals may show it too.
        var lines = data.FindAll(static line => line.UiShowType != MissionUiShowType.RacePlayerRank);
        foreach (var target in targets)
            target?.ShowUI(lines);
    }

    public void HideMissionData(List<string> variableGuids)
    {
        foreach (var target in targets)
            target?.ClearUI(variableGuids);
    }

    /// <summary>Does nothing, because the result has panels of its own.</summary>
    public void ShowMissionSettle(List<MissionUiPanelData> data) { }

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        self = await AddWidget<RaceInformationWidget>(View.raceInformaitonGroup, widgets);
        await AddWidget<MiniMapWidget>(View.gameplayMapGroup, widgets);
        for (var i = 0; i < targets.Length; i++)
            targets[i] = await AddWidget<HudMissionTargetWidget>(View.GamePlayMissionTargetGroup, widgets);
        targets[1]?.HudPosition = DisplayPosition.TopRightDown;
        for (var i = 0; i < MaxRankNum; i++)
            if (await AddWidget<GamePlayRankingInfoWidget>(View.RankingListGroup, widgets) is { } row)
                rows.Add(row);
        if (Define.platformType == EPlatformType.Mobile)
            await AddWidget<HudSettingWidget>(View.settingGroup, widgets);
        // The widgets are created with waits in between, during which the panel may have been
        // closed.
        if (!HasView)
            return;
        View.comboConGroup.IsShown = false;
        // Loaded in advance, because FloatMoneyText creates this widget synchronously in the
        // middle of the match.
        await UIManager.PreloadWidget<EarnIncomeTipsWidget>();
        if (!HasView)
            return;
        Listen(MissionEvents.MoneyTipIncreased, FloatMoneyText);
        Listen(MissionEvents.ShowMissionSpeedText, Rate);
        Listen(MissionEvents.ShowComboTip, combo =>
        {
            View.comboNumberLabelPro.value = $"×{combo}";
            View.comboConGroup.IsShown = true;
            comboTime = ComboLife;
        });
        // Usually hides the rows, since without places there is nobody to list yet.
        ShowRanking();
        MissionManager.editorDataHandler.GameplayHud = this;
        // Catches up on data that came before the panel was registered.
        if (MissionManager.editorDataHandler.CurShowData is { Count: > 0 } shown)
            ShowMissionData([.. shown.Values]);
        (await UIManager.Open<ControlPanel>())?.UseWheel(true);
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var widget in widgets)
            widget.Update(deltaTime);
        // Runs backwards, so that removing an entry doesn't make the loop skip the next one.
        for (var i = income.Count - 1; i >= 0; i--)
        {
            income[i].Update(deltaTime);
            if (income[i].IsEnd)
            {
                View.GameplayHudCanvas.TryRemove(income[i].RootElement!);
                income[i].Clear();
                income.RemoveAt(i);
            }
        }
        // The time is only reduced while it is positive, so the group is hidden once, in the frame
        // in which the time runs out. A new combo sets it to the full 3 seconds again.
        if (comboTime > 0 && (comboTime -= deltaTime) <= 0)
            View.comboConGroup.IsShown = false;
    }

    protected override void OnClose()
    {
        // Another HUD may have registered itself in the meantime, and its entry must stay.
        if (MissionManager.editorDataHandler.GameplayHud == this)
            MissionManager.editorDataHandler.GameplayHud = null;
        UIManager.Close(PanelEnum.Control).Forget();
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(widgets);
        MuiUtil.ClearWidgets(income);
    }

    /// <summary>Shows an income above the player's vehicle. The amount is in hundredths of a yuan.</summary>
    void FloatMoneyText(int money)
    {
        // Without a vehicle there is no place to show the income, so it is left out.
        if (!DrivingComp.TryGetCurrentDrivingVehicleFromNetData(out var vehicle)
            || UIManager.CreateWidgetSync<EarnIncomeTipsWidget>() is not { } tip)
            return;
        View.GameplayHudCanvas.Add(tip.RootElement!);
        // Whole yuan only: 1250 becomes 12.
        tip.SetTip(money / 100, vehicle.Transform);
        tip.ShowFloatMotion();
        income.Add(tip);
    }

    /// <summary>Updates the income of each player in the ranking, in matches that are won by income.</summary>
    void ShowMoney(MissionUiPanelData data)
    {
        earned = data.IntList ?? [];
        ShowRanking();
    }

    /// <summary>Rates the speed of a delivery, from 1 for fast to 3 for slow.</summary>
    void Rate(int speed)
    {
        View.speedyLevelImage.IsShown = speed == 1;
        View.normalLevelImage.IsShown = speed == 2;
        View.slowLevelImage.IsShown = speed == 3;
    }

    void ShowRanking(MissionUiPanelData data)
    {
        places = data.IntList ?? [];
        // The own place is only sent with some updates; without it, the large number keeps its
        // last value.
        if (data.Own is { } place)
            self?.UpdateSelfRank(place);
        ShowRanking();
    }

    /// <summary>
    /// Updates the ranking of the players, or of the teams if they play against each other. If the player's own place is below the last
    /// row, that row shows it.
    /// </summary>
    void ShowRanking()
    {
        var isForTeams = MissionManager.curMissionCfg is { taskClassification: TaskClassification.Team };
        var people = MissionManager.gameInfo.teamList.SelectMany(static team => team.playerList.Select(player => (team, player)));
        // Pairs each player with the place at the same index and stops at the shorter list. The
        // index is attached before sorting, because it is still needed to find the income. For
        // teams, only the first entry of each is kept, which after sorting is its best player.
        var order = people.Zip(places).Index().OrderBy(static one => one.Item.Second)
            .DistinctBy(one => isForTeams ? one.Item.First.team : (object)one.Item.First.player).ToArray();
        // This is -1 if the player isn't in the list, and then no row is marked as his own.
        var own = Array.FindIndex(order, one => isForTeams ? one.Item.First.team.playerList.Exists(IsSelf) : IsSelf(one.Item.First.player));
        for (var i = 0; i < rows.Count; i++)
        {
            // With 8 rows and the player at index 10, the last row shows index 10 instead of 7. At
            // index 5 he already has a row, and nothing is replaced.
            var at = i == rows.Count - 1 && own > i ? own : i;
            if (at >= order.Length)
            {
                rows[i].Hide();
                continue;
            }
            var (index, ((team, player), place)) = order[at];
            // The income is null if none has been sent for this index. A team's row shows the
            // place and income of its best player.
            rows[i].Show(isForTeams ? null : player.name ?? "", team.teamNumber, at == own, place,
                index < earned.Count ? earned[index] : null);
        }

        static bool IsSelf(GamePlayerData player) => player.entityId == DataManager.PlayerEntityId;
    }
}
