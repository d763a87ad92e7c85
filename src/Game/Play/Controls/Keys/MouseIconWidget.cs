/*
 * Shows a mouse button or scroll direction as a picture and ignores undefined values.
 */
using Engine.Interface;

namespace Veyra.Play.Controls;

public sealed class MouseIconWidget : UIWidget<MouseIconWidgetView>
{
    /// <summary>
    /// Indexed by the number of MouseType: Middle is 1, hence mouse-scroll.
    /// </summary>
    static readonly string[] signs = ["mouse-left", "mouse-scroll", "mouse-right", "mouse-up", "mouse-down"];

    public void SetMouse(MouseType mouse)
    {
        if (Enum.IsDefined(mouse))
            View.mouseVector.Style.BackgroundImage = new SignPicture(signs[(int)mouse]);
    }
}
