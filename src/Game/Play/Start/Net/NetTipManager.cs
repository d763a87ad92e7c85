using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>Shows messages about failed requests, one after the other.</summary>
public sealed class NetTipManager : BaseManager<NetTipManager>
{
    const float HideTipTimeOut = 2;

    /// <summary>Command whose failures aren't shown, because they happen in normal play.</summary>
    const ushort QuietCommand = 250;

    /// <summary>Module and command of the request to start a match. Its failures are shown on the screen that sends it.</summary>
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
            // The message may have expired while the panel was opening.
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
        // Error codes without a text for players only appear in the log.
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
