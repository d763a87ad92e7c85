using Veyra.Protocol;

namespace Veyra.Base.Network;

/// <summary>
/// Sends a heartbeat to the server whenever the previous one was answered. If an answer takes too long, the connection counts as lost.
/// </summary>
public sealed class HeartBeatManager : BaseManager<HeartBeatManager>
{
    const double LongestWait = 4000;

    readonly HeartBeatStatistics heartBeatStatistics = new();
    readonly RepeatedRequest<Pong> ping;
    double sentHeartBeatReqTime;
    bool lastHeartBeatGetRes = true;
    bool forceOpenPing;

    public HeartBeatManager() => ping = new((byte)ModuleCmd.Gateway, 2, new Ping(), GetHeartBeatRes);

    public static HeartBeatStatistics? HeartBeatStatistics => p_instance?.heartBeatStatistics;

    /// <summary>Milliseconds between the last heartbeat and its answer.</summary>
    public double GetResRTT { get; private set; }

    /// <summary>Typical round trip to the server in seconds, without the time that an answer waits for the next frame.</summary>
    public static double RoundTrip { get; internal set; }

    /// <summary>
    /// Milliseconds since the last heartbeat. Measured in frame time, so that a long frame doesn't count as a network problem.
    /// </summary>
    double Waited => (Time.UnscaledNow - sentHeartBeatReqTime) * 1000;

    /// <summary>Starts the heartbeat. It is stopped while a scene loads, because frames then take long.</summary>
    public static void OpenPing() => Switch(true);

    public static void ClosePing() => Switch(false);

    static void Switch(bool isOn)
    {
        if (p_instance is not { } manager)
            return;
        // Whether the previous heartbeat was answered says nothing about the current state of the connection.
        if (isOn && !manager.forceOpenPing)
            manager.lastHeartBeatGetRes = true;
        manager.forceOpenPing = isOn;
    }

    protected override void OnLateUpdate()
    {
        if (!forceOpenPing || !NetManager.IsConnected)
            return;
        if (lastHeartBeatGetRes)
            HeartBeat();
        else if (Waited > LongestWait)
            Lose();
    }

    public void HeartBeat()
    {
        lastHeartBeatGetRes = false;
        sentHeartBeatReqTime = Time.UnscaledNow;
        NetManager.Call(ping);
    }

    public void GetHeartBeatRes(Result<Pong> result)
    {
        lastHeartBeatGetRes = true;
        if (!forceOpenPing || !NetManager.IsConnected)
            return;
        GetResRTT = Waited;
        RoundTrip += (ping.AnsweredAt - ping.SentAt - RoundTrip) * 0.1;
        NetworkMonitor.Add(GetResRTT);
        if (!result.IsOk())
            MLog.Error?.Log(LogModule.Reconnect + "心跳包协议错误!!");
        if (!result.IsOk() || GetResRTT > LongestWait)
            Lose();
    }

    /// <summary>Handles a minimised window. Has no effect at the title screen and during loading.</summary>
    protected override void OnApplicationPause(bool pause)
    {
        if (NetManager.CheckIsLogin())
            return;
        if (!NetManager.IsConnected)
        {
            MLog.Warning?.Log(LogModule.Reconnect + "[断线重连] 心跳包游戏从后台切回来 OnApplicationPause 打开转啊转");
            EventManager.SendEvent(ConnectionEvents.ConnectionLost);
            NetManager.currentConnectAgainCount = 0;
            // The connection may also go silent while the game returns.
            forceOpenPing = lastHeartBeatGetRes = true;
        }
        else if (pause)
        {
            forceOpenPing = false;
            MLog.Warning?.Log(LogModule.Reconnect + "[断线重连] 心跳包游戏切到后台 OnApplicationPause 断掉网络");
            NetManager.Close();
            NetManager.disconnectTime = NetManager.Clock.GetUtcNow();
            NetManager.isDisconnected = false;
        }
        else
            forceOpenPing = lastHeartBeatGetRes = true;
    }

    void Lose()
    {
        lastHeartBeatGetRes = true;
        MLog.Warning?.Log(LogModule.Reconnect + "[断线重连] 心跳包网络延迟过高 打开转啊转 " + Waited);
        // If the answer is late while the game is reconnecting, this is another failed attempt, which the code that reconnects handles.
        var isReturning = NetManager.isReconnecting;
        NetManager.Close();
        if (isReturning)
            return;
        NetManager.currentConnectAgainCount = 0;
        EventManager.SendEvent(ConnectionEvents.ConnectionLost);
    }
}
