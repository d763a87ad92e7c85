using Veyra.Protocol;

namespace Veyra.Play.Social;

/// <summary>The players whom the player follows, and those in the same scene, as the server last reported them.</summary>
public sealed class StoreSocialData : StoreData
{
    public const int MaxFollowNumber = SocialLimits.Followed;

    /// <summary>Followed players, by account id.</summary>
    public Dictionary<ulong, ScenePlayerData> FollowDict { get; } = [];

    /// <summary>Players in the same scene, by account id, including the player himself.</summary>
    public Dictionary<ulong, BriefPlayerData> ScenePlayerDict { get; } = [];

    /// <summary>Role id of the player whose career page is shown next; 0 for the player's own.</summary>
    public ulong CheckCareerRoleId { get; set; }

    public IEnumerable<ScenePlayerData> OnlineFollows => FollowDict.Where(one => CheckIsOnline(one.Key)).Select(static one => one.Value);

    public IEnumerable<ScenePlayerData> OfflineFollows => FollowDict.Where(one => !CheckIsOnline(one.Key)).Select(static one => one.Value);

    /// <summary>Players in the same scene whom the player doesn't follow.</summary>
    public IEnumerable<BriefPlayerData> Strangers => ScenePlayerDict.Where(static one => one.Key != DataManager.Player?.BaseInfo?.Id)
        .Where(one => !FollowDict.ContainsKey(one.Key)).Select(static one => one.Value);

    public bool CheckFollowNumberIsMax() => FollowDict.Count >= MaxFollowNumber;

    public bool CheckIsOnline(ulong accountId) => ScenePlayerDict.ContainsKey(accountId)
        || FollowDict.TryGetValue(accountId, out var followed) && followed.LocationState != PlayerLocationState.Offline;

    /// <summary>Returns the id of a player's team; 0 if he has none or is unknown.</summary>
    public ulong TeamOf(ulong accountId) => ScenePlayerDict.GetValueOrDefault(accountId)?.TeamId
        ?? FollowDict.GetValueOrDefault(accountId)?.TeamId ?? 0;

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
