/*
 * Shows the sign for a mouse input by choosing a background picture from a table.
 */
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class MouseIconWidget() : KeyGlyph(WidgetEnum.MouseIconWidget, typeof(MouseIconWidgetView))
{
    /// <summary>
    /// Indexed by the number of a MouseType, so Middle, which is 1, gives "mouse-scroll". A new
    /// value there needs a sign here at the same place.
    /// </summary>
    static readonly string[] signs = ["mouse-left", "mouse-scroll", "mouse-right", "mouse-up", "mouse-down"];

    public void SetMouse(MouseType mouse)
    {
        // A number outside the enum leaves the picture as it is and never reaches the array.
        if (Enum.IsDefined(mouse))
            ((MouseIconWidgetView)_baseView!).mouseVector.Style.BackgroundImage = new SignPicture(signs[(int)mouse]);
    }
}
