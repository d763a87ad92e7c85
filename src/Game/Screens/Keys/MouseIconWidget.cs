using Engine.Drawing;
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class MouseIconWidget() : KeyGlyph(WidgetEnum.MouseIconWidget, typeof(MouseIconWidgetView))
{
    static readonly string[] pictures = ["MouseLeft", "MouseMiddle", "MouseRight", "MouseScrollUp", "MouseScrollDown"];

    public void SetMouse(MouseType mouse)
    {
        if (Enum.IsDefined(mouse))
            LoaderManager.LoadAssetAsync<Texture>(pictures[(int)mouse], Show);
    }

    void Show(Texture? picture)
    {
        if (picture == null || _baseView is not MouseIconWidgetView view)
            return;
        view.mouseVector.Style.BackgroundImage = new TexturePicture(picture);
        (view.mouseVector.Style.Width, view.mouseVector.Style.Height) = (picture.Width, picture.Height);
    }
}
