using Engine;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.UI;
using Veyra.NetModule;

namespace Veyra.Gameplay.Flow;

/// Takes what the server sends unasked.
[StandIn("all that comes with its feature")]
sealed class GameServices : SceneClientService, LogicClientService, GatewayClientService
{
    void SceneClientService.UpdateFrameAll(FrameDataUpdate request) => TakeFrame(request);

    void SceneClientService.UpdateFrameChange(FrameDataUpdate request) => TakeFrame(request);

    void SceneClientService.UpdateUserData(UserDataProto request) => MoneyManager.UpdateFromNetData(request.WalletInfo);

    void GatewayClientService.PushSystemMessage(PushSystemMessageProto request)
    {
        // The connection ends next, and must not come back by itself.
        if (request.MessageType == PushSystemMessageType.OtherLogin)
        {
            NetManager._isPushSystem = true;
            EventManager.SendEvent(EventId.LogoutSuccess);
        }
    }

    static void TakeFrame(FrameDataUpdate frame)
    {
        DayTimeManager.ProcessNetData(frame.NewTime, frame.NowServerStamp);
        PedManager.Take(frame);
    }
}
