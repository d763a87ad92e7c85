using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Shows one kind of tip. At the end of its time it only says so; who shows it takes it away.
public abstract class CommonTipWidget<T> : UIWidget, ICommonTipWidget where T : CommonTipBase
{
    string _tipId = "";
    float _lifeTime = float.PositiveInfinity;

    public bool Show(CommonTipBase info)
    {
        if (info is not T own)
            return false;
        SetTipInfo(own);
        return true;
    }

    /// A tip without an end leaves the time of the last one running.
    public void SetTipInfo(T info)
    {
        _tipId = info.TipId ?? "";
        if (info.ShowTime > 0)
            _lifeTime = info.ShowTime;
        Fill(info);
    }

    protected abstract void Fill(T info);

    protected override void OnUpdate(float deltaTime)
    {
        if (_lifeTime <= 0)
        {
            _lifeTime = float.PositiveInfinity;
            EventManager.SendEvent(EventId.HideCommonTip, _tipId);
        }
        _lifeTime -= deltaTime;
    }
}
