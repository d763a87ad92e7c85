/*
 * Waits for the first layout, because the boxes have no size before it, then lets UIBlur make the
 * picture for its area and shows it as background until Dispose ends the blur.
 */
using Engine.Interface;

namespace Veyra.Framework.UI;

/// Shows a blurred picture of what lies behind it.
public class MBlurElement : Element
{
    public MBlurElement() => On<GeometryChangedEvent>(OnFirstLayout);

    public void BlurStart()
    {
        if (Root == null)
            return;
        UIBlur.UIBlurStart(WorldBox, Root.WorldBox);
        if (UIBlur.BlurTexture is { } texture)
            Style.BackgroundImage = new TexturePicture(texture);
    }

    public void Dispose()
    {
        UIBlur.UIBlurEnd();
        Style.BackgroundImage = null;
    }

    void OnFirstLayout(GeometryChangedEvent e)
    {
        Off<GeometryChangedEvent>(OnFirstLayout);
        BlurStart();
    }
}
