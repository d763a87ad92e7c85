/*
 * Measures the frame rate and the delay to the server, shows both and passes them to FPSPingTool.
 * The ping alternates between two phases kept in _pingCheckTime: below the interval it counts
 * towards the next request, at or above it an answer is awaited. OnPong and a new connection set
 * it back to zero. The frame rate is smoothed every frame but written out twice a second, and
 * FpsTrace is given the same figure.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Extension;
using Veyra.Framework.Lib;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;
using Timer = Veyra.Framework.Lib.Timer;

namespace Veyra.Gameplay.Modules.UI;

/// Frames a second, and how long the way to the server is.
public sealed class PingPanel : UIPanel
{
    const float PingCheckInterval = 1, FpsCheckInterval = 0.5f;
    const long PingFirstStage = 100, PingSecondStage = 200, PingMaxValue = 999;

    static readonly Color _green = ColorEx.FromHex("#17AF52"), _yellow = ColorEx.FromHex("#EAC26C"), _red = ColorEx.FromHex("#F83E3E");

    readonly RepeatedRequest<Pong> _pingReq;
    readonly FpsTrace trace = new(static () => PlayerManager.PlayerTransform?.Position);
    float _pingWaitTime;
    float _pingCheckTime;
    long _pingStartStamp;
    long _lastPing;
    /// <summary>
    /// No real value is negative, so the first one always differs and gets written.
    /// </summary>
    long _shownPing = -1;
    float _fpsCheckTime = FpsCheckInterval;
    double FpsLastTime;
    float FpsLastTimeFrame;
    int _shownFps = -1;

    public PingPanel() => _pingReq = new((byte)ModuleCmd.Gateway, 2, new Ping(), OnPong);

    public override PanelEnum Name => PanelEnum.Ping;

    public override Type ViewType => typeof(PingView);

    PingView View => (PingView)_baseView!;

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        (View.wifiIconGroup.Style.Display, View.dataIconGroup.Style.Display) = (Display.Flex, Display.None);
        // Without this the first frame time would be counted from zero.
        FpsLastTime = Time.UnscaledNow;
        EventManager.Subscribe(EventId.ConnectionSuccess, OnConnectionSuccess);
        return Task.CompletedTask;
    }

    protected override void OnClose() => EventManager.Unsubscribe(EventId.ConnectionSuccess, OnConnectionSuccess);

    protected override void OnUpdate(float deltaTime)
    {
        CheckPing(deltaTime);
        CheckFps(deltaTime);
        trace.Update(deltaTime);
    }

    /// <summary>
    /// A request sent over the old connection may never be answered; starting the count again lets
    /// a new one go out.
    /// </summary>
    void OnConnectionSuccess() => _pingCheckTime = 0;

    void CheckPing(float deltaTime)
    {
        // The step that reaches the interval sends the request, and from the next update on this
        // branch is skipped until the count is set back.
        if (NetManager.IsConnected && _pingCheckTime < PingCheckInterval)
        {
            if ((_pingCheckTime += deltaTime) >= PingCheckInterval)
                AskForPing();
            return;
        }
        // Reached while an answer is awaited or there is no connection. After each full second of
        // that the highest value is shown; a late answer still replaces it.
        if ((_pingWaitTime += deltaTime) < PingCheckInterval)
            return;
        _pingWaitTime = 0;
        RefreshPingUi(PingMaxValue);
    }

    void AskForPing()
    {
        (_pingStartStamp, _pingWaitTime) = (Timer.GetTimeStampMilliSecond(), 0);
        NetManager.Call(_pingReq);
    }

    void OnPong(Result<Pong> answer)
    {
        _pingCheckTime = 0;
        // Half the round trip, averaged with the half before it: after 40, a round trip of 120
        // gives 60 and shows 50. The raw half is kept, so an outlier affects two readings at most.
        var half = (Timer.GetTimeStampMilliSecond() - _pingStartStamp) / 2;
        RefreshPingUi((_lastPing + half) / 2);
        _lastPing = half;
    }

    /// Numbers that stand there already are not written again.
    void RefreshPingUi(long ping)
    {
        ping = Math.Min(ping, PingMaxValue);
        // An answer can arrive when there is no view to write to.
        if (_baseView == null || ping == _shownPing)
            return;
        FPSPingTool.Ping = _shownPing = ping;
        View.pingCountLabelPro.value = $"{ping} ms";
        // 99 is green, 100 to 199 yellow, and 200 upwards red.
        var color = ping < PingFirstStage ? _green : ping < PingSecondStage ? _yellow : _red;
        View.wifiImage.Style.BackgroundTint = View.dataImage.Style.BackgroundTint = color;
        View.pingCountLabelPro.SetTextColor(color);
    }

    void CheckFps(float deltaTime)
    {
        // The mean of the previous result and the newest frame, so older frames fade by half each
        // time: 0.016 followed by 0.024 gives 0.02, or 50 frames a second.
        FpsLastTimeFrame = (FpsLastTimeFrame + (float)(Time.UnscaledNow - FpsLastTime)) * 0.5f;
        FpsLastTime = Time.UnscaledNow;
        // The second test prevents a division by zero; the count then stays run out, and the next
        // frame tries again.
        if ((_fpsCheckTime -= deltaTime) > 0 || FpsLastTimeFrame <= 0)
            return;
        _fpsCheckTime = FpsCheckInterval;
        FPSPingTool.FPS = 1 / FpsLastTimeFrame;
        trace.Add(FPSPingTool.FPS);
        var whole = (int)MathF.Round(FPSPingTool.FPS);
        if (whole != _shownFps)
            View.fpsCountLabelPro.value = $"{_shownFps = whole}";
    }
}
