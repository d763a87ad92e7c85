using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>
/// Passes the server's updates about the player on to the managers that hold the data. Parts that a message lacks have not changed.
/// </summary>
static class UserRecords
{
    internal static void UpdateUserData(UserDataProto message)
    {
        if (message.TagData != null)
            MapManager.UpdateTagInfo(message.TagData);
        WorldMissionManager.UpdateWorldMission(message.WorldQuestInfo);
        StoreManager.UserData_Update(message);
        MoneyManager.UpdateFromNetData(message.WalletInfo);
        if (message.PlayData?.TreasureInfo is { } ended)
            TouchGoldManager.HandleSettle(ended);
    }

    /// <summary>Keeps the last message that names a scene, which is needed after a lost connection.</summary>
    internal static void UpdateUserLogicData(UserLogicData message)
    {
        if (message.SceneInfo is not { } scenes || scenes is { TargetSceneInfo: null, NowSceneInfo: null })
            return;
        (NetManager.userLogicData ??= new()).CloneFrom(message);
        if (NetManager.userLogicData.SceneInfo!.TargetSceneInfo is { } next)
            EventManager.SendEvent(StartEvents.ComingNewSceneInfo, next);
    }
}
