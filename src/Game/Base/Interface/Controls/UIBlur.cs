using Engine.Drawing;

namespace Veyra.Base.Interface;

/// <summary>
/// The blurred image of the scene behind the interface. It is shared by all panels and only rendered while one of them shows it.
/// </summary>
public static class UIBlur
{
    /// <summary>Blur strength that keeps text readable over any scene.</summary>
    public const float Strong = 0.03f;

    /// <summary>Blur strength that leaves the scene recognisable.</summary>
    public const float Light = 0.011f;

    static readonly RenderTarget target = new(640, 360, "blur");
    static readonly List<float> spreads = [];

    public static Texture BlurTexture => target.Texture;

    /// <summary>
    /// Starts rendering the blurred image. The whole screen is blurred, because a part wouldn't be cheaper. If several strengths are
    /// requested, the highest is used.
    /// </summary>
    public static void UIBlurStart(Rect blurRect, Rect uiRect, float spread = Strong)
    {
        spreads.Add(spread);
        Update();
    }

    /// <summary>Ends one request. Must be called once per start, with the same strength.</summary>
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
