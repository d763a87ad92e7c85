using Veyra.Protocol;

namespace Veyra.Base.Network;

/// Asks the gateway for a sign of life, again as soon as it has come. A server that is slow or silent counts as lost.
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

    /// Milliseconds between the last question and its answer.
    public double GetResRTT { get; private set; }

    /// <summary>Seconds from us to the server and back, as they usually are, without the time that an answer waits here for the next
    /// frame.</summary>
    public static double RoundTrip { get; internal set; }

    /// By the time of the frames, so that a frame which took long is not the network's fault.
    double Waited => (Time.UnscaledNow - sentHeartBeatReqTime) * 1000;

    /// Switched off while a scene loads, when frames take long.
    public static void OpenPing() => Switch(true);

    public static void ClosePing() => Switch(false);

    static void Switch(bool isOn)
    {
        if (p_instance is not { } manager)
            return;
        // An answer to what was asked before says nothing of the line now, and neither does its absence.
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

    /// Who is not in the city yet loads on, or reads the title, also with the window put away.
    protected override void OnApplicationPause(bool pause)
    {
        if (NetManager.CheckIsLogin())
            return;
        if (!NetManager.IsConnected)
        {
            MLog.Warning?.Log(LogModule.Reconnect + "[断线重连] 心跳包游戏从后台切回来 OnApplicationPause 打开转啊转");
            EventManager.SendEvent(ConnectionEvents.ConnectionLost);
            NetManager.currentConnectAgainCount = 0;
        }
        else if (pause)
        {
            forceOpenPing = false;
            MLog.Warning?.Log(LogModule.Reconnect + "[断线重连] 心跳包游戏切到后台 OnApplicationPause 断掉网络");
            NetManager.Close();
            NetManager.isDisconnected = false;
        }
        else
            forceOpenPing = lastHeartBeatGetRes = true;
    }

    void Lose()
    {
        lastHeartBeatGetRes = true;
        MLog.Warning?.Log(LogModule.Reconnect + "[断线重连] 心跳包网络延迟过高 打开转啊转 " + Waited);
        // On the way back it is one more attempt that has failed, and which ends with this.
        var isReturning = NetManager.isReconnecting;
        NetManager.Close();
        if (isReturning)
            return;
        NetManager.currentConnectAgainCount = 0;
        EventManager.SendEvent(ConnectionEvents.ConnectionLost);
    }
}
