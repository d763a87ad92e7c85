using Veyra.Protocol;

namespace Veyra.Play.Start;

/// Tells of failed requests, one after the other.
public sealed class NetTipManager : BaseManager<NetTipManager>
{
    const float HideTipTimeOut = 2;

    /// Fails in normal play.
    const ushort QuietCommand = 250;

    /// Whoever wants to start a match is told why not where he asks for it.
    static readonly (byte, ushort) startMatch = (3, 160);

    readonly Queue<NetTipInfo> waitingTipInfos = [];
    bool isAnyTipShowing;
    NetPopUpsPanel? netTipsPanel;
    float hideTipTime;

    public static void TryShowTip(uint title, string content, byte module, ushort cmd)
    {
        if (p_instance != null && cmd != QuietCommand && (module, cmd) != startMatch && !Define.isPublisherAuditVersion)
            p_instance.waitingTipInfos.Enqueue(NetTipInfo.Create(title, content, module, cmd));
    }

    public async Task ShowTip(NetTipInfo info)
    {
        isAnyTipShowing = true;
        hideTipTime = 0;
        AudioManager.PlayAlertSound();
        if (netTipsPanel == null)
        {
            netTipsPanel = await UIManager.Open<NetPopUpsPanel>();
            // Its time may have run out while the panel opened.
            if (!isAnyTipShowing)
                return;
        }
        netTipsPanel?.SetData(info);
    }

    public void CloseTip()
    {
        isAnyTipShowing = false;
        hideTipTime = 0;
        netTipsPanel?.HideTipsWidget();
    }

    protected override Task OnInit()
    {
        // Without words for players it is in the log alone.
        Listen(ConnectionEvents.RequestRefused, static (code, content, module, cmd) =>
        {
            if (NetManager.GetStringByServerErrorCode((int)code) != null)
                TryShowTip(code, content, module, cmd);
        });
        Listen(SceneCmd.ErrorLog, static fault => TryShowTip(202, fault.ErrorLog ?? "", 0, 0));
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!isAnyTipShowing)
        {
            if (!waitingTipInfos.TryDequeue(out var next))
                return;
            ShowTip(next).Forget();
        }
        hideTipTime += deltaTime;
        if (hideTipTime >= HideTipTimeOut)
            CloseTip();
    }
}
