using Veyra.Config;
using Veyra.Protocol;
using UserMatchData = Veyra.Protocol.UserMatchData;

namespace Veyra.Play.Matches;

/// <summary>Keeps the match data in step with the server, and sends the player's choices.</summary>
public sealed class StoreMatchInfoOperation : StoreOperation<StoreMatchInfoData>
{
    public void ProcessNetData(UserMatchData message)
    {
        var before = data.State;
        data.Match.CloneFrom(message);
        EventManager.SendEvent(MatchEvents.MatchChanged);
        if (data.State != before)
            EventManager.SendEvent(MatchEvents.MatchStateChanged, data.State);
    }

    /// <summary>Starts the search for a match. Returns false, and shows the reason, if the server refuses.</summary>
    public async Task<bool> Start(int dungeon, bool takesOthers)
    {
        var answer = await NetCmd.StartMatch(new StartMatchReq { DungeonCfgId = dungeon, CanAddOther = takesOthers });
        if (!answer.IsOk())
            MuiUtil.Refuse(NetManager.Explain(answer.Error));
        else
            Trace.PostEvent("StartMatch", $"{DayTimeManager.GetServerTimeSeconds()}", new Dictionary<string, string>
                { ["DungeonId"] = $"{dungeon}", ["IsAutoCompleteTeam"] = $"{takesOthers}", ["IsInTeam"] = $"{TeamManager.IsInTeam}" });
        return answer.IsOk();
    }

    /// <summary>
    /// Tells the server whether the player is ready for the match that the team's leader has chosen. Refuses if he has a mission or a job,
    /// or lacks the money or the level.
    /// </summary>
    public void GetReady(bool isReady)
    {
        var game = ConfigLoader.DungeonMap.GetValueOrDefault(TouchGoldManager.ChooseDungeonId);
        if (isReady && WorldMissionManager.IsInWorldMission)
            MuiUtil.Refuse(WorldMissionManager.Busy);
        else if (isReady && game?.needLevel > (DataManager.Player?.StatisticsInfo?.RoleLevel ?? 1))
            MuiUtil.Refuse("#等级不足");
        else if (isReady && game?.cost.Sum(Prices.GetCostByCostId) > MoneyManager.GetMoneyInt())
            MuiUtil.Refuse("#余额不足");
        else
            NetCmd.TeamMatchReady(new TeamReadyReq { IsReady = isReady });
    }

    public void Stop() => NetCmd.StopMatch(new StopMatchReq()).Forget();

    /// <summary>Changes what the player takes along. The match data only changes when the server answers.</summary>
    public void Pack(IEnumerable<int> cells, uint vehicle)
    {
        var request = new PlayerChangeReadyReq { ReadyInfo = new TreasureReadyInfo { VehicleId = vehicle } };
        foreach (var cell in cells)
            request.ReadyInfo.GetItemCellList.Add(cell);
        NetCmd.PlayerChangeReady(request);
    }
}
