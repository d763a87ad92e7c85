using Veyra.Protocol;

namespace Veyra.Play.Start;

/// Hands what the server says of the player's own affairs to those who keep it. A part that a message lacks has not changed.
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

    /// The last record that named a scene is kept: after a lost connection it tells where he was.
    internal static void UpdateUserLogicData(UserLogicData message)
    {
        if (message.SceneInfo is not { } scenes || scenes is { TargetSceneInfo: null, NowSceneInfo: null })
            return;
        (NetManager.userLogicData ??= new()).CloneFrom(message);
        if (NetManager.userLogicData.SceneInfo!.TargetSceneInfo is { } next)
            EventManager.SendEvent(StartEvents.ComingNewSceneInfo, next);
    }
}
