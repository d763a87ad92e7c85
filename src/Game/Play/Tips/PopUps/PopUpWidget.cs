namespace Veyra.Play.Tips;

/// <summary>Base class for widgets that show one kind of popup.</summary>
public abstract class PopUpWidget<T, TView> : UIWidget<TView>, IPopUpWidget where T : PopupInfoBase where TView : UIView, new()
{
    public bool Show(PopupInfoBase info)
    {
        if (info is not T own)
            return false;
        SetPopupInfo(own);
        RootElement!.IsShown = true;
        return true;
    }

    public void Hide() => RootElement!.IsShown = false;

    public abstract void SetPopupInfo(T info);
}
