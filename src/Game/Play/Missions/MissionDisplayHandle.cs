/*
 * Merges each display message of the server into MissionManager.displayData, where its parts wait
 * until they can be shown. ShowAll takes the waiting parts out and starts their panels without
 * waiting for them. It runs after a message if CanShow allows it, and again when the HUD opens.
 * The goal text stays in goalTip instead, since it remains valid after it has been shown.
 * MissionManager queues both message handlers, so a cut scene that is awaited here holds back the
 * queued messages behind it.
 */
using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>
/// Shows what the server reports about a mission: titles, goals, dialogues, cut scenes and results. In a match it waits until the HUD is
/// open.
/// </summary>
public sealed partial class MissionDisplayHandle
{
    const int GoalOrder = 3;

    /// <summary>
    /// Serves both as a title to show and as the mark of a failure: titles from the server are
    /// compared with it.
    /// </summary>
    const string Failed = "#MISSION_FAILED";

    /// <summary>
    /// Negative while no goal text is on the screen. ShowGoal tests this, so the opening of the HUD
    /// doesn't add the same text twice.
    /// </summary>
    int missionGoalSubtitlesId = -1;

    static MissionDisplayData DisplayData => MissionManager.displayData;

    /// <summary>
    /// A dungeon mission needs the scene type as well as the HUD, so a HUD that is open in another
    /// kind of scene doesn't count.
    /// </summary>
    public static bool CanShow(bool isDungeonMission) =>
        !isDungeonMission || MuiPanelOpenTool.IsMainHudShown && SceneManager.UniverseType == SceneTypeEnumProto.Dungeon;

    public async Task HandleMissionMissionDisplayNtf(MissionDisplayNtf message)
    {
        // Zero names no mission, so the known id is kept.
        if (message.MissionUnique != 0)
            DisplayData.missionUniqueId = message.MissionUnique;
        // Must be set before the first await. ShowLocalCutscenes waits for the id above and then
        // reads this flag to decide whether to report to the server and show the title itself.
        DisplayData.hasTitle |= message.StartInfo != null;
        var mission = await MissionManager.netHandler.Know(message.MissionUnique, message.MissionGuid);
        // A part that the message lacks leaves the waiting one in place; a new part replaces one
        // that hasn't been shown yet.
        DisplayData.mainData = message.MainInfo ?? DisplayData.mainData;
        DisplayData.subData = message.SubInfo ?? DisplayData.subData;
        DisplayData.dialogData = message.DialogInfo ?? DisplayData.dialogData;
        DisplayData.tipData = message.TipInfo ?? DisplayData.tipData;
        DisplayData.messageData = message.MessageInfo ?? DisplayData.messageData;
        DisplayData.startData = message.StartInfo ?? DisplayData.startData;
        DisplayData.endData = message.EndInfo ?? DisplayData.endData;
        DisplayData.raceStartData = message.RaceStart ?? DisplayData.raceStartData;
        if (message.MinimapInfo is { } map)
        {
            MapManager.MiniMapScale = map.Scale;
            EventManager.SendEvent(MapEvents.ChangeMiniMapScale, map.Scale);
        }
        if (message.GoalInfo is { } goals)
        {
            DisplayData.goalData.UpdateData(goals);
            EventManager.SendEvent(MissionEvents.GoalsChanged);
        }
        if (message.EndInfo != null)
        {
            // MissionNetHandle reads this flag later to choose between the failure panel and the
            // finish banner.
            DisplayData.hasFailed = message.EndInfo.MainTitle == Failed;
            if (!DisplayData.hasFailed)
                MissionManager.WonAt = Time.Now;
        }
        // The grey of an earlier failure may still be waiting for its delay in ShowMissionEndInfo.
        if (message.StartInfo != null)
            MuiTool.EffectTool?.ToggleMissionFailedEffect(false);
        // Must come before ShowAll: a changed goal ends the running dialogue, which would
        // otherwise be the one that this message starts. A message without a goal tip passes null
        // and so removes the goal.
        RefreshMissionGoal(message.GoalTip?.Text);
        if (CanShow(mission is { dungeonId: not 0 }))
            ShowAll();
        if (message.CutsceneInfo is { } film)
            await ShowMissionCutscene(film);
    }

    /// <summary>Shows the result of a match. Missions in the city report theirs in the end banner instead.</summary>
    public Task HandleMissionSettleNtf(MissionSettleNtf message)
    {
        DisplayData.settleData = new MissionDisplayEnd
        {
            MainTitle = message.Result switch
            {
                MissionResultType.MissionSuccess => "#MISSION_COMPLETE", MissionResultType.MissionDefeat => Failed, _ => "",
            },
            SubTitle = MissionManager.curMissionCfg?.missionName ?? "",
        };
        if (CanShow(isDungeonMission: true))
            ShowMissionSettlement(DisplayData.settleData).Forget();
        return Task.CompletedTask;
    }

    /// <summary>Shows everything that was waiting for the HUD.</summary>
    public void OnMainHudShown()
    {
        ShowGoal();
        ShowAll();
        if (DisplayData.localCutsceneDatas.Count > 0)
            ShowLocalCutscenes().Forget();
    }

    void ShowAll()
    {
        if (Take(ref DisplayData.mainData) is { } main)
            ShowMissionMainInfo(main).Forget();
        if (Take(ref DisplayData.subData) is { } sub)
            MuiUtil.ShowCommonTips(new TextTipInfo { tip = sub.Text, ShowTime = 5 });
        if (Take(ref DisplayData.tipData) is { } tip)
            MissionManager.editorDataHandler.MainHud?.ShowOperationGuide(tip.Text ?? "");
        if (Take(ref DisplayData.messageData) is { } message)
            MissionManager.editorDataHandler.MainHud?.ShowMessageTip(message.NpcCfgId, message.Text ?? "");
        // TellFinished runs when the dialogue ends or the player hangs up, but not when a changed
        // goal cuts it off.
        if (Take(ref DisplayData.dialogData) is { } talk)
            ShowMissionDialogueInfo(talk.DialogCfgId, talk.NeedShowPhone, talk.NpcCfgId, TellFinished).Forget();
        if (Take(ref DisplayData.raceStartData) != null)
            UIManager.Open<RaceModeCountDownPanel>().Forget();
        if (Take(ref DisplayData.startData) is { } start)
            ShowMissionStartInfo(start).Forget();
        if (Take(ref DisplayData.endData) is { } end)
            ShowMissionEndInfo(end).Forget();
    }

    /// <summary>Changes the goal of the mission; null removes it. This ends a dialogue about the old goal.</summary>
    public void RefreshMissionGoal(string? text)
    {
        // The same text again leaves the subtitle and a running dialogue alone.
        if (text == DisplayData.goalTip)
            return;
        DisplayData.goalTip = text;
        // EndTalk would invoke this callback, and so report a dialogue from ShowAll to the server
        // as finished.
        atEnd = null;
        EndTalk();
        MuiUtil.RemoveSubtitles(missionGoalSubtitlesId);
        missionGoalSubtitlesId = -1;
        ShowGoal();
    }

    /// <summary>Shows the goal, unless it is shown already or its panel isn't open yet.</summary>
    void ShowGoal()
    {
        if (missionGoalSubtitlesId < 0 && !string.IsNullOrEmpty(DisplayData.goalTip))
            missionGoalSubtitlesId = MuiUtil.ShowNewSubtitles(new SubtitlesInfo(GoalOrder, DisplayData.goalTip, 0));
    }

    static async Task ShowMissionMainInfo(MissionDisplayMain data) =>
        (await UIManager.Open<MinorMissionStatusPanel>())?.SetMissionInfo(data.MainTitle, data.SubTitle);

    static async Task ShowMissionStartInfo(MissionDisplayStart data) =>
        (await UIManager.Open<MajorMissionStatusPanel>())?.SetMissionTitle(data.MainTitle, data.SubTitle);

    /// <summary>
    /// Shows how the mission has ended. After a failure the screen is grey for some seconds, and the player can try again.
    /// </summary>
    static async Task ShowMissionEndInfo(MissionDisplayEnd data)
    {
        MuiTool.EffectTool?.ToggleMissionFailedEffect(data.MainTitle == Failed);
        if (data.MainTitle == Failed && SceneManager.UniverseType != SceneTypeEnumProto.Dungeon)
            MissionAgain.Offer(MissionManager.curMissionId).Forget();
        (await UIManager.Open<MajorMissionSettlementPanel>())?.SetMissionSettlement(data.MainTitle, data.SubTitle);
        // ShowMissionSettlement awaits this method, so the server hears that a match's result was
        // shown only after this delay.
        await Frame.Delay(MajorMissionSettlementPanel.Seconds);
        MuiTool.EffectTool?.ToggleMissionFailedEffect(false);
    }

    static async Task ShowMissionSettlement(MissionDisplayEnd data)
    {
        await ShowMissionEndInfo(data);
        DisplayData.settleData = null;
        TellFinished();
    }

    static void TellFinished() =>
        NetCmd.MissionDisplayFinish(new MissionDisplayFinishReq { MissionUnique = DisplayData.missionUniqueId }).Forget();

    /// <summary>
    /// Empties the field before its content is shown, so the next ShowAll finds null and doesn't
    /// show it again.
    /// </summary>
    static T? Take<T>(ref T? part) where T : class
    {
        var taken = part;
        part = null;
        return taken;
    }
}
