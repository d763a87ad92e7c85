using Engine;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;

namespace Veyra.Gameplay.Flow;

/// Takes what the server sends unasked.
[StandIn("all that comes with its feature")]
sealed class GameServices : SceneClientService, LogicClientService, GatewayClientService
{
    void SceneClientService.UpdateFrameAll(FrameDataUpdate request) => PedManager.Take(request);

    void SceneClientService.UpdateFrameChange(FrameDataUpdate request) => PedManager.Take(request);

    void GatewayClientService.PushSystemMessage(PushSystemMessageProto request)
    {
        // The connection ends next, and must not come back by itself.
        if (request.MessageType == PushSystemMessageType.OtherLogin)
        {
            NetManager._isPushSystem = true;
            EventManager.SendEvent(EventId.LogoutSuccess);
        }
    }
}
