namespace Veyra.Play.Tips;

interface IPopUpWidget : ICustomWidget
{
    /// <summary>Shows a popup. Returns false if it is of another kind.</summary>
    bool Show(PopupInfoBase info);

    void Hide();
}
