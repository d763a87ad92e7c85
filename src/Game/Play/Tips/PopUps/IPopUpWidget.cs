namespace Veyra.Play.Tips;

interface IPopUpWidget : ICustomWidget
{
    /// False for a popup of another kind.
    bool Show(PopupInfoBase info);

    void Hide();
}
