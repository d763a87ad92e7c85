/*
 * Hands what three services push on to the managers, records and events that deal with it, and
 * decides little itself. Frames go through one shared intake, and wanted news and world messages
 * through one WorldNews. The handlers are explicit interface implementations, so they can be
 * called only through the service interfaces.
 */
using Engine;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Lib;
using Veyra.Gameplay.Manager;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.UI;
using Veyra.NetModule;

namespace Veyra.Gameplay.Flow;

/// Takes what the server sends unasked.
[StandIn("all that comes with its feature")]
sealed class GameServices : SceneClientService, LogicClientService, GatewayClientService
{
    /// <summary>
    /// Full and partial frames must share this one: it remembers the last frame number, and two
    /// intakes would each see gaps.
    /// </summary>
    readonly FrameIntake frames = new();
    readonly ScreenNotices notices = new();
    readonly WorldNews news = new();

    /// <summary>
    /// The flag only reaches DataManager.UpdateFrameData. The checks before it are the same for
    /// both kinds, so a full frame is dropped too while there is no player.
    /// </summary>
    void SceneClientService.UpdateFrameAll(FrameDataUpdate request) => frames.UpdateFrame(request, true);

    void SceneClientService.UpdateFrameChange(FrameDataUpdate request) => frames.UpdateFrame(request, false);

    void SceneClientService.UpdateUserData(UserDataProto request) => UserRecords.UpdateUserData(request);

    void LogicClientService.UpdateUserLogicData(UserLogicData request) => UserRecords.UpdateUserLogicData(request);

    void SceneClientService.TeleportToPointNtf(TeleportToPointNtf request) => Teleport.Start(request);

    /// <summary>
    /// Its coming is enough; nothing in the message is read.
    /// </summary>
    void SceneClientService.PlayerArrestedNotify(PlayerArrestedNtf request) => PlayerManager.PlayerArrestFsm.Start();

    void SceneClientService.Tip(TipNtf request) => GlobalFunction.ShowClientTip(request);

    void SceneClientService.ScreenDisplayNtf(ScreenDisplayNtf request) => notices.Show(request);

    void SceneClientService.UpdatePlayerTaskSettleInfo(TaskSettleInfo request) => EventManager.SendEvent(EventId.MissionEnd, request);

    void SceneClientService.MissionResult(MissionResultNtf request)
    {
        // Other results pass without an event. Success sends DungeonSucceed and defeat
        // DungeonFailed, both with the mission's config id.
        if (request.MissionResultType is MissionResultType.MissionDefeat or MissionResultType.MissionSuccess)
            EventManager.SendEvent(request.MissionResultType == MissionResultType.MissionSuccess ? EventId.DungeonSucceed : EventId.DungeonFailed, request.MissionCfgId);
    }

    void SceneClientService.LetEntityParkingOffVehicle(LetEntityParkingOffVehicleReq request)
    {
        // The message may name another entity, and the event says nothing of whom it means, so it
        // goes out for the local player only.
        if (request.EntityId == DataManager.PlayerEntityId)
            EventManager.SendEvent(EventId.PlayerParkOffVehicle);
    }

    /// Who needs the message after this call copies it.
    void SceneClientService.TriggerClientEventNtf(TriggerClientEventNtf request) => EventManager.SendEvent(EventId.TriggerClientEvent, request);

    void SceneClientService.NotifyWanted(WorldWantedInfo request)
    {
        // The news takes the request before the listeners of the event get the same object.
        news.Take(request);
        EventManager.SendEvent(EventId.UpdateWantedPlayerLegend, request);
    }

    void SceneClientService.WorldMsgNtf(WorldMsgNtf request) => news.Show(request);

    void SceneClientService.ActionPlayAudioNotify(ActionPlayAudioNtf request) => AudioManager.Play2DAudio(request.AudioName ?? "");

    /// <summary>
    /// Listeners must read the flag they are given: the event goes out whatever Succ says.
    /// </summary>
    void SceneClientService.BuyVehicleNotity(BuyVehicleNotify request) => EventManager.SendEvent(EventId.BuyVehicleSuccessNtf, request.Succ);

    void SceneClientService.ErrorLog(ErrorLogMessage request) => NetTipManager.TryShowTip(202, request.ErrorLog ?? "", 0, 0);

    /// Either service may say it.
    void GatewayClientService.PushSystemMessage(PushSystemMessageProto request) => LoginManager.HandlePushSystemData(request);

    void LogicClientService.PushSystemMessage(PushSystemMessageProto request) => LoginManager.HandlePushSystemData(request);
}
