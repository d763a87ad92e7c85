using Engine;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Modules.UI;
using Veyra.NetModule;

namespace Veyra.Gameplay.Flow;

/// Takes what the server sends unasked.
[StandIn("all that comes with its feature")]
sealed class GameServices : SceneClientService, LogicClientService, GatewayClientService
{
    readonly FrameIntake frames = new();

    void SceneClientService.UpdateFrameAll(FrameDataUpdate request) => frames.UpdateFrame(request, true);

    void SceneClientService.UpdateFrameChange(FrameDataUpdate request) => frames.UpdateFrame(request, false);

    void SceneClientService.UpdateUserData(UserDataProto request) => UserRecords.UpdateUserData(request);

    void LogicClientService.UpdateUserLogicData(UserLogicData request) => UserRecords.UpdateUserLogicData(request);

    void SceneClientService.BuyVehicleNotity(BuyVehicleNotify request) => EventManager.SendEvent(EventId.BuyVehicleSuccessNtf, request.Succ);

    void SceneClientService.ErrorLog(ErrorLogMessage request) => NetTipManager.TryShowTip(202, request.ErrorLog ?? "", 0, 0);

    void GatewayClientService.PushSystemMessage(PushSystemMessageProto request) => LoginManager.HandlePushSystemData(request);
}
