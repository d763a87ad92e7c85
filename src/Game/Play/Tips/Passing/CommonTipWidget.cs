namespace Veyra.Play.Tips;

/// <summary>Base class for widgets that show one kind of tip. A widget reports the end of its time; the panel then removes it.</summary>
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

    /// <summary>Shows a tip. If the new tip has no time limit, that of the previous one continues.</summary>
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
