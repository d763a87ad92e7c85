using Veyra.Protocol;

namespace Veyra.Play.Social;

/// Whom the player follows, and who else is in his scene, as the server last said.
public sealed class StoreSocialData : StoreData
{
    public const int MaxFollowNumber = 100;

    /// By account.
    public Dictionary<ulong, ScenePlayerData> FollowDict { get; } = [];

    /// By account, himself included.
    public Dictionary<ulong, BriefPlayerData> ScenePlayerDict { get; } = [];

    /// Whose page is to be shown next. 0 for his own.
    public ulong CheckCareerRoleId { get; set; }

    public IEnumerable<ScenePlayerData> OnlineFollows => FollowDict.Where(one => CheckIsOnline(one.Key)).Select(static one => one.Value);

    public IEnumerable<ScenePlayerData> OfflineFollows => FollowDict.Where(one => !CheckIsOnline(one.Key)).Select(static one => one.Value);

    /// In his scene, but nobody whom he follows.
    public IEnumerable<BriefPlayerData> Strangers => ScenePlayerDict.Where(static one => one.Key != DataManager.Player?.BaseInfo?.Id)
        .Where(one => !FollowDict.ContainsKey(one.Key)).Select(static one => one.Value);

    public bool CheckFollowNumberIsMax() => FollowDict.Count >= MaxFollowNumber;

    public bool CheckIsOnline(ulong accountId) => ScenePlayerDict.ContainsKey(accountId)
        || FollowDict.TryGetValue(accountId, out var followed) && followed.LocationState != PlayerLocationState.Offline;

    public void UpdateFollowListAndScenePlayer(PBList<ScenePlayerProto> follows, PBList<BriefPlayerInfo> players)
    {
        Clear();
        for (var i = 0; i < follows.Count; i++)
            if (follows[i].UserBase is { } user && !FollowDict.ContainsKey(user.AccountId))
                (FollowDict[user.AccountId] = Create<ScenePlayerData>()).InitData(follows[i]);
        for (var i = 0; i < players.Count; i++)
            if (players[i].BaseInfo is { } player && !ScenePlayerDict.ContainsKey(player.Id))
                (ScenePlayerDict[player.Id] = Create<BriefPlayerData>()).InitData(players[i]);
    }

    public override void Clear()
    {
        foreach (var followed in FollowDict.Values)
            followed.Dispose();
        foreach (var player in ScenePlayerDict.Values)
            player.Dispose();
        FollowDict.Clear();
        ScenePlayerDict.Clear();
    }
}
