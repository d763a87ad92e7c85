/*
 * Joins line definitions with pushed values, in whichever order they arrive. RefreshUIVariable
 * stores values by mission and variable; ToggleUIPanel loads a panel's lines and fills in what is
 * already stored. Data panels go to the HUD and stay in curShowData for later updates, settlement
 * panels are passed on without being kept, and other types wait in curSpecialData, where
 * DetailedHandle turns their values into scores, ranks and race events. AddMission must have
 * registered the main mission's guid before one of its panels can open.
 */
using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>Combines the lines that a mission file defines for the HUD with the values that the server sends.</summary>
public sealed class MissionEditorDataHandle
{
    /// <summary>
    /// Values by mission and variable guid, stored even if no open panel uses them. They carry no
    /// definition, so show type and panel type must come from the entry.
    /// </summary>
    readonly Dictionary<uint, Dictionary<string, MissionUiPanelData>> allMissionPushData = [];
    /// <summary>
    /// Variable guids by panel id, which let HideUIPanelInHud find the lines from the id alone.
    /// </summary>
    readonly Dictionary<int, List<string>> panelVariableDict = [];
    readonly Dictionary<int, string> mainGuidDict = [];
    readonly Dictionary<string, MissionUiPanelData> curShowData = [], curSpecialData = [];
    int lastMoney, raceTimeToggleValue;

    public Dictionary<string, MissionUiPanelData> CurShowData => curShowData;

    public List<int> ScoreList { get; private set; } = [];

    public List<int> RaceRankList { get; private set; } = [];

    /// <summary>Start of the race in milliseconds since 1970; 0 before the start.</summary>
    public long RaceStartStamp { get; set; }

    public int RaceTimeToggleValue => raceTimeToggleValue;

    public long RaceCountdownStamp { get; private set; }

    public int RaceCountdownValue { get; private set; }

    /// <summary>HUD for missions in the city. The panel sets it when it opens; matches use <see cref="GameplayHud"/>.</summary>
    public MainHudPanel? MainHud { get; set; }

    public IMissionHud? GameplayHud { get; set; }

    /// <summary>
    /// Evaluated at each use, so it follows the current mission: a nonzero dungeonId picks the
    /// match HUD, a zero id or no config the city HUD. While that HUD is null, calls to it are
    /// skipped.
    /// </summary>
    IMissionHud? HudPanel => MissionManager.curMissionCfg is { dungeonId: not 0 } ? GameplayHud : MainHud;

    /// <summary>
    /// The first guid for a mission id stays; adding the id again changes nothing.
    /// </summary>
    public void AddMission(int missionId, string missionGuid) => mainGuidDict.TryAdd(missionId, missionGuid);

    /// <summary>Shows or hides a group of lines.</summary>
    public async Task ToggleUIPanel(MissionPresentationNtf notice)
    {
        if (notice.IsClose)
        {
            HideUIPanelInHud(notice.PresentationCfgId);
            return;
        }
        if (!MissionManager.acceptedMissionDict.TryGetValue(notice.MissionUnique, out var accepted)
            || !mainGuidDict.TryGetValue(accepted.MainMissionId, out var mainGuid)
            || await LoadUIPanelData(mainGuid, notice.SubMissionGuid, notice.PresentationCfgId) is not { Count: > 0 } entries)
            return;
        // Looked up after the load has been awaited, so values pushed in the meantime are
        // included.
        var values = allMissionPushData.GetValueOrDefault(notice.MissionUnique);
        for (var i = 0; i < entries.Count; i++)
        {
            var entry = entries[i];
            if (values != null && values.TryGetValue(entry.variableGuid, out var value))
            {
                DetailedHandle(entry, value);
                entry.FillData(value);
                // The entry is a struct copy, so the filled version has to be written back into
                // the list.
                entries[i] = entry;
            }
            if (!panelVariableDict.TryGetValue(entry.panelId, out var shown))
                panelVariableDict[entry.panelId] = shown = [];
            // A panel may be opened again while it is registered; its guids are still listed once.
            if (!shown.Contains(entry.variableGuid))
                shown.Add(entry.variableGuid);
        }
        // The first entry's panel type decides for the whole list, which the check above
        // guarantees isn't empty.
        ShowUIPanelInHud(entries, entries[0].PanelType);
    }

    public Task RefreshUIVariable(MissionVariableSyncNtf notice)
    {
        if (!allMissionPushData.TryGetValue(notice.MissionUnique, out var values))
            allMissionPushData[notice.MissionUnique] = values = [];
        foreach (var variable in notice.VariableList)
        {
            var guid = variable.VariableGuid ?? "";
            // An unknown guid yields a default struct, which UpdateVariable fills before it is
            // stored.
            var value = values.GetValueOrDefault(guid);
            value.UpdateVariable(variable);
            values[guid] = value;
            if (curShowData.TryGetValue(guid, out var shown))
            {
                // FillData copies list references, so the shown entry shares its lists with the
                // stored value, and UpdateVariable refills those in place.
                shown.FillData(value);
                curShowData[guid] = shown;
                HudPanel?.UpdateMissionData(shown);
            }
            if (!curSpecialData.TryGetValue(guid, out var special))
                continue;
            DetailedHandle(special, value);
            special.FillData(value);
            curSpecialData[guid] = special;
        }
        return Task.CompletedTask;
    }

    /// <summary>
    /// Drops stored values, open panels, scores and ranks without telling the HUD. The mission
    /// guids and HUD references stay. A start stamp of 0 keeps TellRaceTime silent until a new
    /// start arrives.
    /// </summary>
    public void ClearAllData()
    {
        foreach (var list in new[] { curShowData, curSpecialData })
            list.Clear();
        allMissionPushData.Clear();
        panelVariableDict.Clear();
        ScoreList.Clear();
        RaceRankList.Clear();
        lastMoney = raceTimeToggleValue = 0;
        RaceStartStamp = 0;
    }

    public void UpdateMoneyInfo(List<int> list)
    {
        // The cast turns a negative index into a huge number, so one comparison rejects both -1
        // and an index past the end.
        if ((uint)MissionManager.curPlayerIndex >= (uint)list.Count)
            return;
        var money = list[MissionManager.curPlayerIndex];
        // Going from 300 to 500 sends 200. A drop to 100 sends nothing but becomes the new base,
        // so 150 afterwards sends 50.
        if (money > lastMoney)
            EventManager.SendEvent(MissionEvents.MoneyTipIncreased, money - lastMoney);
        lastMoney = money;
    }

    /// <summary>The player's place in a race, and the number of players.</summary>
    public (int, int) GetRankInfo => (uint)MissionManager.curPlayerIndex < (uint)RaceRankList.Count
        ? (RaceRankList[MissionManager.curPlayerIndex], RaceRankList.Count) : (1, 1);

    /// <summary>
    /// Equal guids mean that the panel belongs to the main mission itself. A config that isn't
    /// found gives null, on which ToggleUIPanel stops.
    /// </summary>
    static async Task<List<MissionUiPanelData>?> LoadUIPanelData(string mainGuid, string? subGuid, int panelId)
    {
        Mission? mission = subGuid == mainGuid ? await EditorConfigManager.LoadConfig<MainMission>(mainGuid)
            : await EditorConfigManager.LoadConfig<SubMission>(subGuid);
        return mission == null ? null : InitUiPanelData(mission.presentationContents, panelId);
    }

    /// <summary>
    /// Collects the lines of the panels with this id, without values. A line whose player
    /// placeholder has no team member is left out, so the result may be empty.
    /// </summary>
    public static List<MissionUiPanelData> InitUiPanelData(PresentationContent[] contents, int panelId)
    {
        var entries = new List<MissionUiPanelData>();
        foreach (var panel in contents.OfType<Base.Authored.UIPanel>())
            if (panel.id == panelId)
                foreach (var line in panel.UIContents)
                    if (TryReplacePlayerName(line.textContent) is { } label)
                        entries.Add(new MissionUiPanelData
                        {
                            panelId = panelId, variableGuid = line.mainVariableGuid, UiShowType = ShowTypeOf(line), TextContent = label,
                            CfgIntValue = line is Fraction part ? part.denominator : line is ProgressBarValue bar ? bar.maxValue : 0,
                            DisplayPosition = panel.displayPosition, PanelType = panel.panelType,
                        });
        return entries;
    }

    static MissionUiShowType ShowTypeOf(UIContent line) => line switch
    {
        CountDown => MissionUiShowType.ProgressBarTime,
        CountDownText => MissionUiShowType.TextTime,
        Fraction => MissionUiShowType.Fraction,
        Base.Authored.Money => MissionUiShowType.Money,
        ProgressBarValue => MissionUiShowType.ProgressBarValue,
        Title => MissionUiShowType.Title,
        RacePlayerList => MissionUiShowType.RacePlayerList,
        RacePlayerRank => MissionUiShowType.RacePlayerRank,
        Base.Authored.RaceStartTimeStamp => MissionUiShowType.RaceStartTimeStamp,
        RaceTimerController => MissionUiShowType.RaceTimeToggle,
        PlayerRanking => MissionUiShowType.ScoreList,
        _ => MissionUiShowType.Text,
    };

    /// <summary>
    /// Replaces "{Player1}" to "{Player4}" with the names of the team's members. Returns null if there is no such member.
    /// </summary>
    public static string? TryReplacePlayerName(string? title)
    {
        // Ordinary titles pass unchanged and null becomes an empty text, so null is left to mean a
        // placeholder that can't be filled.
        if (title?.StartsWith("{Player", StringComparison.Ordinal) != true)
            return title ?? "";
        // "{Player3}" gives index 2 and needs at least three members. "{Player5}" fails the
        // pattern and gives null.
        return title is ['{', .., >= '1' and <= '4' and var number, '}'] && number - '1' is var index
            && index < TeamManager.MemberList.Count ? TeamManager.MemberList[index].BaseInfo?.RoleName : null;
    }

    void ShowUIPanelInHud(List<MissionUiPanelData> entries, PanelType panelType)
    {
        switch (panelType)
        {
            case PanelType.DataPanel:
                foreach (var entry in entries)
                    curShowData[entry.variableGuid] = entry;
                HudPanel?.ShowMissionData(entries);
                break;
            case PanelType.SettlementPanel:
                // These entries aren't put in curShowData, so later pushes don't reach them
                // through it.
                HudPanel?.ShowMissionSettle(entries);
                break;
            default:
                // An entry that is already there stays, along with its definition, when the panel
                // is opened again.
                foreach (var entry in entries)
                    curSpecialData.TryAdd(entry.variableGuid, entry);
                break;
        }
    }

    void HideUIPanelInHud(int uiPanelId)
    {
        // An id that was never opened, or is already closed, ends here without a call to the HUD.
        if (!panelVariableDict.Remove(uiPanelId, out var variables))
            return;
        foreach (var guid in variables)
            curShowData.Remove(guid);
        HudPanel?.HideMissionData(variables);
    }

    /// <summary>
    /// Takes type and panel from the entry and the numbers from the value. Both callers run it
    /// before FillData, so the entry itself may still hold older numbers.
    /// </summary>
    void DetailedHandle(in MissionUiPanelData entry, in MissionUiPanelData value)
    {
        if (entry.UiShowType == MissionUiShowType.ScoreList && entry.PanelType is PanelType.RankingPanel or PanelType.SpecialPanel)
        {
            // Copied into a new list, because the pushed list is cleared and refilled by the next
            // update.
            ScoreList = [.. value.IntList ?? []];
            EventManager.SendEvent(MissionEvents.MissionScoreListUpdate);
        }
        if (entry.PanelType != PanelType.SpecialPanel)
            return;
        var index = MissionManager.curTeamIndex;
        // The number of the player's team, or null if the list is missing or too short; the cases
        // that need it are then skipped.
        var team = (uint)index < (uint)(value.IntList?.Count ?? 0) ? value.IntList![index] : (int?)null;
        switch (entry.UiShowType)
        {
            case MissionUiShowType.TextTime when team is { } seconds:
                // Moves the sending time onto the local clock: a value sent 200 ms ago, at local
                // time 10000, gives the stamp 9800. A panel opened late thus doesn't restart the
                // countdown.
                var delay = DayTimeManager.GetServerTimeStamp() - value.SentAt;
                (RaceCountdownStamp, RaceCountdownValue) = (Timer.GetTimeStampMilliSecond() - delay, seconds);
                EventManager.SendEvent(MissionEvents.SetRaceCountdown, RaceCountdownStamp, seconds);
                break;
            case MissionUiShowType.RaceStartTimeStamp:
                RaceStartStamp = value.Int64Value;
                TellRaceTime();
                break;
            case MissionUiShowType.RaceTimeToggle when team is { } toggle:
                raceTimeToggleValue = toggle;
                TellRaceTime();
                break;
            case MissionUiShowType.RacePlayerRank or MissionUiShowType.RacePlayerList:
                RaceRankList = [.. value.IntList ?? []];
                break;
        }
    }

    /// <summary>Starts the clock of the race when both its start and its action are known.</summary>
    void TellRaceTime()
    {
        // Start and action come from separate variables in either order. A start of 5000 with
        // action 0 sends nothing; action 1 then sends both. Later changes to either send the pair
        // again.
        if (RaceStartStamp != 0 && raceTimeToggleValue != 0)
            EventManager.SendEvent(MissionEvents.ToggleRaceTime, RaceStartStamp, raceTimeToggleValue);
    }
}
