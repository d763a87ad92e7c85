using System.Numerics;
using Engine.Interface;

namespace RUI;

/// <summary>
/// Shrinks its element and its distance from the upper left corner on screens that are narrower than the size it was designed for. The
/// height always fits.
/// </summary>
public sealed class RUICanvasScaler : Behaviour
{
    /// <summary>Size in units of the canvas for which the element was designed.</summary>
    public Vector2 ReferenceResolution { get; set; } = new(1920, 1080);

    public void InitMatchWidthOrHeight()
    {
        if (Get<RElement>() is not { Element.Style: { } style } scaled)
            return;
        style.Scale = new Vector2(Math.Min(MuiUtil.CanvasSize.X / ReferenceResolution.X, 1));
        style.TransformOrigin = new Length2(-(scaled.Left ?? 0), -(scaled.Top ?? 0));
    }

    protected override void Start() => InitMatchWidthOrHeight();
}
