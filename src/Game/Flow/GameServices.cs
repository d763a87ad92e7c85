using Engine;
using Veyra.NetModule;

namespace Veyra.Gameplay.Flow;

/// Takes what the server sends unasked.
[StandIn("all that comes with its feature")]
sealed class GameServices : SceneClientService, LogicClientService, GatewayClientService
{
    readonly FrameIntake frames = new();

    void SceneClientService.UpdateFrameAll(FrameDataUpdate request) => frames.UpdateFrame(request, true);

    void SceneClientService.UpdateFrameChange(FrameDataUpdate request) => frames.UpdateFrame(request, false);

    void GatewayClientService.PushSystemMessage(PushSystemMessageProto request) => LoginManager.HandlePushSystemData(request);
}
