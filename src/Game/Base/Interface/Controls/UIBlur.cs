using Engine.Drawing;

namespace Veyra.Base.Interface;

/// The one blurred picture of the scene behind the interface. It is made only while somebody shows it.
public static class UIBlur
{
    /// The spread that leaves text readable over any scene, and the one with which the scene can still be felt.
    public const float Strong = 0.03f, Light = 0.011f;

    static readonly RenderTarget target = new(640, 360, "blur");
    static readonly List<float> spreads = [];

    public static Texture BlurTexture => target.Texture;

    /// On the canvas: the area to blur, and the whole of it. The whole is blurred, since it costs no more,
    /// and as strongly as anybody wants it.
    public static void UIBlurStart(Rect blurRect, Rect uiRect, float spread = Strong)
    {
        spreads.Add(spread);
        Update();
    }

    /// Once for each start, with the same spread. The last one ends it.
    public static void UIBlurEnd(float spread = Strong)
    {
        spreads.Remove(spread);
        Update();
    }

    static void Update()
    {
        Graphics.Backdrop = spreads.Count > 0 ? target : null;
        if (spreads.Count > 0)
            Graphics.BackdropBlur = spreads.Max();
    }
}
