/*
 * Keeps the followed players in a dictionary by account, filled from the server's list. Each
 * UpdateFollowList starts with Clear, so entries are created anew and none of the old ones
 * survive.
 */
using Engine;
using Veyra.Framework.Lib;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

/// Whom the player follows.
[StandIn("the other players of the scene, and the lists of the social screen")]
public sealed class StoreSocialData : StoreData
{
    public const int MaxFollowNumber = 100;

    /// By account.
    public Dictionary<ulong, ScenePlayerData> FollowDict { get; } = [];

    /// <summary>
    /// The server's list is not cut to the maximum, hence &gt;= and not ==.
    /// </summary>
    public bool CheckFollowNumberIsMax() => FollowDict.Count >= MaxFollowNumber;

    public void UpdateFollowList(PBList<ScenePlayerProto> followList)
    {
        Clear();
        // An entry without UserBase has no key and is skipped. Of two with the same account the
        // first stays; checking before Create avoids a second object that nobody would dispose.
        for (var i = 0; i < followList.Count; i++)
            if (followList[i].UserBase is { } user && !FollowDict.ContainsKey(user.AccountId))
                (FollowDict[user.AccountId] = Create<ScenePlayerData>()).InitData(followList[i]);
    }

    public override void Clear()
    {
        // The entries belong to this store, so they are disposed while the dictionary still
        // reaches them.
        foreach (var followed in FollowDict.Values)
            followed.Dispose();
        FollowDict.Clear();
    }
}
