using Engine;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.MLogRuntime;
using Veyra.NetModule;

namespace Veyra.HeartBeatModule;

/// Asks the gateway for a sign of life, again as soon as it has come. A server that is slow or silent counts as lost.
public sealed class HeartBeatManager : BaseManager<HeartBeatManager>
{
    const double LongestWait = 4000;

    readonly HeartBeatStatistics _heartBeatStatistics = new();
    readonly RepeatedRequest<Pong> _ping;
    double _sentHeartBeatReqTime;
    bool _lastHeartBeatGetRes = true;
    bool _forceOpenPing;

    public HeartBeatManager() => _ping = new((byte)ModuleCmd.Gateway, 2, new Ping(), GetHeartBeatRes);

    public static HeartBeatStatistics? HeartBeatStatistics => p_instance?._heartBeatStatistics;

    /// Milliseconds between the last question and its answer.
    public double GetResRTT { get; private set; }

    /// By the time of the frames, so that a frame which took long is not the network's fault.
    double Waited => (Time.UnscaledNow - _sentHeartBeatReqTime) * 1000;

    /// Switched off while a scene loads, when frames take long.
    public static void OpenPing() => Switch(true);

    public static void ClosePing() => Switch(false);

    static void Switch(bool isOn)
    {
        if (p_instance is not { } manager)
            return;
        // An answer to what was asked before says nothing of the line now, and neither does its absence.
        if (isOn && !manager._forceOpenPing)
            manager._lastHeartBeatGetRes = true;
        manager._forceOpenPing = isOn;
    }

    protected override void OnLateUpdate()
    {
        if (!_forceOpenPing || !NetManager.IsConnected)
            return;
        if (_lastHeartBeatGetRes)
            HeartBeat();
        else if (Waited > LongestWait)
            Lose();
    }

    public void HeartBeat()
    {
        _lastHeartBeatGetRes = false;
        _sentHeartBeatReqTime = Time.UnscaledNow;
        NetManager.Call(_ping);
    }

    public void GetHeartBeatRes(Result<Pong> result)
    {
        _lastHeartBeatGetRes = true;
        if (!_forceOpenPing || !NetManager.IsConnected)
            return;
        GetResRTT = Waited;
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
            EventManager.SendEvent(EventId.ConnectionLost);
            NetManager._currentConnectAgainCount = 0;
        }
        else if (pause)
        {
            _forceOpenPing = false;
            MLog.Warning?.Log(LogModule.Reconnect + "[断线重连] 心跳包游戏切到后台 OnApplicationPause 断掉网络");
            NetManager.Close();
            NetManager._isDisconnected = false;
        }
        else
            _forceOpenPing = _lastHeartBeatGetRes = true;
    }

    void Lose()
    {
        _lastHeartBeatGetRes = true;
        MLog.Warning?.Log(LogModule.Reconnect + "[断线重连] 心跳包网络延迟过高 打开转啊转 " + Waited);
        // On the way back it is one more attempt that has failed, and which ends with this.
        var isReturning = NetManager._isReconnecting;
        NetManager.Close();
        if (isReturning)
            return;
        NetManager._currentConnectAgainCount = 0;
        EventManager.SendEvent(EventId.ConnectionLost);
    }
}
