namespace Veyra.Play.Tips;

/// Shows one kind of tip. At the end of its time it only says so; who shows it takes it away.
public abstract class CommonTipWidget<T, TView> : UIWidget<TView>, ICommonTipWidget where T : CommonTipBase where TView : UIView, new()
{
    string tipId = "";
    float lifeTime = float.PositiveInfinity;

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
        tipId = info.TipId ?? "";
        RootElement!.SetClass("alert", info.ToastType == ToastType.Alert);
        if (info.ShowTime > 0)
            lifeTime = info.ShowTime;
        Fill(info);
    }

    protected abstract void Fill(T info);

    protected override void OnUpdate(float deltaTime)
    {
        if (lifeTime <= 0)
        {
            lifeTime = float.PositiveInfinity;
            EventManager.SendEvent(TipEvents.HideCommonTip, tipId);
        }
        lifeTime -= deltaTime;
    }
}
