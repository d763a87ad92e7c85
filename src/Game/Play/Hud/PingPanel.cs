using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// <summary>Shows the frame rate and the round trip to the server.</summary>
public sealed class PingPanel : UIPanel<PingView>
{
    /// <summary>Seconds between two measurements of the round trip.</summary>
    const float PingCheckInterval = 1;

    /// <summary>Seconds between two measurements of the frame rate.</summary>
    const float FpsCheckInterval = 0.5f;
    /// <summary>Frame rate below which the figures are always visible.</summary>
    const int FewFrames = 15;
    /// <summary>Round trip in milliseconds from which the figure is yellow.</summary>
    const long PingFirstStage = 100;

    /// <summary>Round trip in milliseconds from which the figure is red.</summary>
    const long PingSecondStage = 200;

    /// <summary>Largest round trip in milliseconds that is shown.</summary>
    const long PingMaxValue = 999;

    static readonly Color green = ColorEx.FromHex("#17AF52"), yellow = ColorEx.FromHex("#EAC26C"), red = ColorEx.FromHex("#F83E3E");

    readonly RepeatedRequest<Pong> pingReq;
    readonly FpsTrace trace = new(static () => PlayerManager.PlayerTransform?.Position);
    float pingWaitTime;
    float pingCheckTime;
    long pingStartStamp;
    long lastPing;
    long shownPing = -1;
    float fpsCheckTime = FpsCheckInterval;
    double fpsLastTime;
    float fpsLastTimeFrame;
    int shownFps = -1;

    public PingPanel() => pingReq = new((byte)ModuleCmd.Gateway, 2, new Ping(), OnPong);

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        View.wifiIconGroup.IsShown = true;
        View.dataIconGroup.IsShown = false;
        fpsLastTime = Time.UnscaledNow;
        Listen(ConnectionEvents.ConnectionSuccess, OnConnectionSuccess);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        CheckPing(deltaTime);
        CheckFps(deltaTime);
        trace.Update(deltaTime);
        // Good values are hidden while the player plays.
        RootElement!.SetClass("resting", RestingHud.IsResting && shownPing < PingFirstStage && shownFps >= FewFrames);
    }

    void OnConnectionSuccess() => pingCheckTime = 0;

    void CheckPing(float deltaTime)
    {
        if (NetManager.IsConnected && pingCheckTime < PingCheckInterval)
        {
            if ((pingCheckTime += deltaTime) >= PingCheckInterval)
                AskForPing();
            return;
        }
        if ((pingWaitTime += deltaTime) < PingCheckInterval)
            return;
        pingWaitTime = 0;
        RefreshPingUi(PingMaxValue);
    }

    void AskForPing()
    {
        pingStartStamp = Timer.GetTimeStampMilliSecond();
        pingWaitTime = 0;
        NetManager.Call(pingReq);
    }

    void OnPong(Result<Pong> answer)
    {
        pingCheckTime = 0;
        var half = (Timer.GetTimeStampMilliSecond() - pingStartStamp) / 2;
        RefreshPingUi((lastPing + half) / 2);
        lastPing = half;
    }

    /// <summary>Updates the text, but only if the number has changed.</summary>
    void RefreshPingUi(long ping)
    {
        ping = Math.Min(ping, PingMaxValue);
        if (!HasView || ping == shownPing)
            return;
        FPSPingTool.Ping = shownPing = ping;
        View.pingCountLabelPro.value = $"{ping} ms";
        var color = ping < PingFirstStage ? green : ping < PingSecondStage ? yellow : red;
        View.wifiImage.Style.BackgroundTint = View.dataImage.Style.BackgroundTint = color;
        View.pingCountLabelPro.SetTextColor(color);
    }

    void CheckFps(float deltaTime)
    {
        fpsLastTimeFrame = (fpsLastTimeFrame + (float)(Time.UnscaledNow - fpsLastTime)) * 0.5f;
        fpsLastTime = Time.UnscaledNow;
        if ((fpsCheckTime -= deltaTime) > 0 || fpsLastTimeFrame <= 0)
            return;
        fpsCheckTime = FpsCheckInterval;
        FPSPingTool.FPS = 1 / fpsLastTimeFrame;
        trace.Add(FPSPingTool.FPS);
        var whole = (int)MathF.Round(FPSPingTool.FPS);
        if (whole != shownFps)
            View.fpsCountLabelPro.value = $"{shownFps = whole}";
    }
}
