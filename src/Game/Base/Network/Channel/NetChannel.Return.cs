using Veyra.Protocol;

namespace Veyra.Base.Network;

/// <summary>Returns the player to the game after a lost connection.</summary>
public sealed partial class NetChannel
{
    /// <summary>Connects to the last address and logs in again. Returns whether that worked.</summary>
    public async Task<bool> Reconnect()
    {
        if (IsConnected)
            return true;
        if (ServerAddress.Length == 0 || NetManager.proof is not { } proof || !await Connect(ServerAddress))
            return false;
        var result = await NetCmd.AuthenticateUser(proof);
        MLog.Warning?.Log(LogModule.Reconnect + (result.IsOk() ? "NetChannel.Reconnect: 第一步：鉴权成功" : "NetChannel.Reconnect: 第一步：鉴权失败"));
        if (result.IsOk())
        {
            Trace.SetIP(result.Data.Ip ?? "");
            return true;
        }
        // Only a refusal by the server is final. After any other error, the next attempt may work.
        if (!result.IsNetError())
            NetManager.ReturnLoginUI();
        else
        {
            Close();
            NetManager.currentConnectAgainCount++;
        }
        return false;
    }

    public async Task<bool> SendEnterGameReq()
    {
        var result = await NetCmd.EnterGame(new EnterGameReq());
        if (result.IsOk())
        {
            NetManager.returnGameRes = result;
            MLog.Warning?.Log(LogModule.Reconnect + "NetChannel.SendEnterGameReq: EnterGame 成功！");
            return true;
        }
        NetManager.currentConnectAgainCount++;
        MLog.Warning?.Log(LogModule.Reconnect + "NetChannel.SendEnterGameReq: EnterGame 失败！ 失败次数:" + NetManager.currentConnectAgainCount);
        return false;
    }

    public async Task<bool> ReturnNowScene()
    {
        var result = await NetCmd.ReturnNowScene(new ReturnNowSceneReq());
        if (!result.IsOk())
        {
            NetManager.currentConnectAgainCount++;
            MLog.Warning?.Log(LogModule.Reconnect + "NetChannel.ReturnNowScene: 重新进入当前场景失败: " + result.Error.msg);
            return false;
        }
        NetManager.enterSceneRes = result;
        ProcessSceneData(result.Data);
        return true;
    }

    /// <summary>Tells the server that the scene is loaded. From then on, it sends what happens around the player.</summary>
    public async Task<bool> FinishLoading()
    {
        var result = await NetCmd.LoadingFinish(new LoadingFinishReq());
        if (!result.IsOk())
            NetManager.currentConnectAgainCount++;
        return result.IsOk();
    }

    /// <summary>Passes the scene's data to all features that store a part of it.</summary>
    public static void ProcessSceneData(EnterSceneRes sceneData) => EventManager.SendEvent(ConnectionEvents.ReturnToScene, sceneData);
}
