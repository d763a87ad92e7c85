/*
 * Queues failed requests and shows them one at a time, each for about two seconds. `TryShowTip`
 * only adds to the queue; `OnUpdate` takes the next one when nothing is showing, counts its time
 * and closes it. `_isAnyTipShowing` and `_hideTipTime` tie these steps together.
 */
using Engine;
using Veyra.Framework.Core;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Tells of failed requests, one after the other.
public sealed class NetTipManager : BaseManager<NetTipManager>
{
    const float HideTipTimeOut = 2;

    /// Fails in normal play.
    const ushort QuietCommand = 250;

    readonly Queue<NetTipInfo> _waitingTipInfos = [];
    bool _isAnyTipShowing;
    NetPopUpsPanel? _netTipsPanel;
    float _hideTipTime;

    public static void TryShowTip(uint title, string content, byte module, ushort cmd)
    {
        if (p_instance != null && cmd != QuietCommand && !Define.isPublisherAuditVersion)
            p_instance._waitingTipInfos.Enqueue(NetTipInfo.Create(title, content, module, cmd));
    }

    public async Task ShowTip(NetTipInfo info)
    {
        (_isAnyTipShowing, _hideTipTime) = (true, 0);
        if (_netTipsPanel == null)
        {
            _netTipsPanel = await UIManager.Open<NetPopUpsPanel>();
            // Its time may have run out while the panel opened.
            if (!_isAnyTipShowing)
                return;
        }
        _netTipsPanel?.SetData(info);
    }

    public void CloseTip()
    {
        (_isAnyTipShowing, _hideTipTime) = (false, 0);
        _netTipsPanel?.HideTipsWidget();
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!_isAnyTipShowing)
        {
            if (!_waitingTipInfos.TryDequeue(out var next))
                return;
            // Not awaited: `ShowTip` sets the flag before its first await, so the next frame does
            // not take another tip.
            ShowTip(next).Forget();
        }
        _hideTipTime += deltaTime;
        // With frames of 0.5 s, the fourth reaches 2 and closes the tip; the fifth takes the next
        // one.
        if (_hideTipTime >= HideTipTimeOut)
            CloseTip();
    }
}
