using Veyra.Protocol;
using UserMatchData = Veyra.Protocol.UserMatchData;

namespace Veyra.Play.Matches;

/// Takes over what the server says of matches, all of it each time, and tells the server what he wants.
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

    /// He reads why it can't be.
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

    public void Stop() => NetCmd.StopMatch(new StopMatchReq()).Forget();

    /// Another choice of what he takes along. The server says what comes of it.
    public void Pack(IEnumerable<int> cells, uint vehicle)
    {
        var request = new PlayerChangeReadyReq { ReadyInfo = new TreasureReadyInfo { VehicleId = vehicle } };
        foreach (var cell in cells)
            request.ReadyInfo.GetItemCellList.Add(cell);
        NetCmd.PlayerChangeReady(request);
    }
}
