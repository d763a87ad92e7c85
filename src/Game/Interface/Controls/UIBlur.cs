using Engine;
using Engine.Drawing;

namespace Veyra.Framework.UI;

/// The one blurred picture of the scene behind the interface. Until the renderer makes it, the sheets' dark fill is seen.
[StandIn("a pass that blurs the last frame")]
public static class UIBlur
{
    public static Texture? BlurTexture { get; private set; }

    public static bool IsOn { get; private set; }

    /// On the canvas: the area to blur, and the whole of it.
    public static void UIBlurStart(Rect blurRect, Rect uiRect) => IsOn = true;

    public static void UIBlurEnd() => IsOn = false;
}
