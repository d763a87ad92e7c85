using System.Numerics;

namespace RUI;

/// <summary>Shrinks its element on screens that are narrower than the size it was designed for. The height always fits.</summary>
public sealed class RUICanvasScaler : Behaviour
{
    /// <summary>Size in units of the canvas for which the element was designed.</summary>
    public Vector2 ReferenceResolution { get; set; } = new(1920, 1080);

    public void InitMatchWidthOrHeight()
    {
        if (Get<RElement>() is { } scaled)
            scaled.Element.Style.Scale = new Vector2(Math.Min(MuiUtil.CanvasSize.X / ReferenceResolution.X, 1));
    }

    protected override void Start() => InitMatchWidthOrHeight();
}
