using Engine;
using Engine.Drawing;

namespace Veyra.Framework.UI;

/// The one blurred picture of the scene behind the interface. It is made only while somebody shows it.
public static class UIBlur
{
    static readonly RenderTarget target = new(320, 180, "blur");

    static int users;

    public static Texture BlurTexture => target.Texture;

    /// On the canvas: the area to blur, and the whole of it. The whole is blurred, since it costs no more.
    public static void UIBlurStart(Rect blurRect, Rect uiRect)
    {
        users++;
        Graphics.Backdrop = target;
    }

    /// Once for each start. The last one ends it.
    public static void UIBlurEnd()
    {
        if (--users == 0)
            Graphics.Backdrop = null;
    }
}
