using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// Who plays along, and how they stand.
public sealed class MissionNetHandle
{
    const int Combo = 4;

    /// Whoever sees an entry of his own knows his place.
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

    /// In a hall the result has a page of its own; in the city it is over now.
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

    /// Whoever comes back late finds it over.
    static async Task ShowPages()
    {
        await Start.LoadingNewPanel.Passed();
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

    /// From the first word of a mission on, all know which it is. Null when its file is missing: then it counts as one of the city.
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
