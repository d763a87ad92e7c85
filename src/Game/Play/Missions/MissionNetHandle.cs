using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>Handles the server's messages about the players in a mission and their results.</summary>
public sealed class MissionNetHandle
{
    const int Combo = 4;

    /// <summary>Updates the teams, and finds the player's own place among them.</summary>
    public Task HandleGameInfo(GameInfoNtf message)
    {
        if (message.MissionUnique != MissionManager.curMissionUniqueId)
            Phone.Contacts.PhoneManager.GiveWay();
        MissionManager.gameInfo.UpdateData(message.MissionUnique, message.TeamList);
        MissionManager.curMissionUniqueId = message.MissionUnique;
        var index = 0;
        for (var team = 0; team < message.TeamList.Count; team++)
            for (var member = 0; member < message.TeamList[team].PlayerList.Count; member++, index++)
                if (message.TeamList[team].PlayerList[member].EntityId == DataManager.Player?.EntityId)
                    (MissionManager.curTeamIndex, MissionManager.curMemberIndex, MissionManager.curPlayerIndex) = (team, member, index);
        return Task.CompletedTask;
    }

    /// <summary>Handles the result. A match shows it on panels of its own; in the city the mission simply ends.</summary>
    public Task HandleGameSettle(GameSettleNtf message)
    {
        MLog.Info?.Log(LogModule.Mission + "play -- show game finish panel");
        MissionManager.gameSettle.UpdateData(message.MissionUnique, message.TeamList);
        if (message.MissionUnique == MissionManager.curMissionUniqueId)
            MissionManager.displayHandler.RefreshMissionGoal(null);
        if (SceneManager.UniverseType != SceneTypeEnumProto.Dungeon && message.MissionUnique == MissionManager.curMissionUniqueId)
        {
            MissionManager.acceptedMissionDict.Remove(message.MissionUnique);
            MissionManager.ClearCurMissionData();
        }
        else if (SceneManager.UniverseType == SceneTypeEnumProto.Dungeon)
            ShowPages().Forget();
        return Task.CompletedTask;
    }

    /// <summary>
    /// Shows the result in place of all other screens and questions, which would cover it. After a reconnection it appears when the loading
    /// screen has closed.
    /// </summary>
    static async Task ShowPages()
    {
        await Start.LoadingNewPanel.Passed();
        MuiPanelOpenTool.CloseScreens();
        MuiPanelOpenTool.CloseQuestion();
        if (MissionManager.displayData.hasFailed)
            await DungeonFailedPanel.Follow();
        else
            await UIManager.Open<Tips.FinishBannerPanel>();
    }

    public void HandleFloatText(GameTipNtf message)
    {
        if (message.TipType is >= 1 and < Combo)
            EventManager.SendEvent(MissionEvents.ShowMissionSpeedText, message.TipType);
        else if (message.TipType == Combo && message.ParamList.Count > 1)
        {
            EventManager.SendEvent(MissionEvents.MoneyTipIncreased, message.ParamList[1]);
            EventManager.SendEvent(MissionEvents.ShowComboTip, message.ParamList[0]);
        }
    }

    /// <summary>
    /// Loads the mission that a message belongs to, and remembers it. Returns null if its file is missing; it is then treated as a mission
    /// in the city.
    /// </summary>
    public async Task<MissionProperties?> Know(uint uniqueId, string? guid)
    {
        if (uniqueId == 0 || MissionManager.acceptedMissionDict.ContainsKey(uniqueId))
            return MissionManager.curMissionCfg;
        var mission = await EditorConfigManager.LoadConfig<MainMission>(guid);
        if (mission == null)
        {
            MLog.Error?.Log(LogModule.Mission + $"There is no mission '{guid}'.");
            return null;
        }
        MissionManager.acceptedMissionDict[uniqueId] = new AcceptedMissionData(uniqueId, mission.missionID, mission.Guid,
            MissionManager.curTeamIndex, MissionManager.curMemberIndex);
        MissionManager.editorDataHandler.AddMission(mission.missionID, mission.Guid);
        MissionManager.curMissionUniqueId = uniqueId;
        MissionManager.UpdateCurMissionData(mission.missionID, mission.Guid, mission.missionProperties);
        return mission.missionProperties;
    }
}
