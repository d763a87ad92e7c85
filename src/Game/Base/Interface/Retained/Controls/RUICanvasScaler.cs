using System.Numerics;

namespace RUI;

/// <summary>
/// Makes its element smaller on a screen that is too narrow for the size for which it was drawn. The canvas matches the height by
/// itself.
/// </summary>
public sealed class RUICanvasScaler : Behaviour
{
    /// <summary>In units of the canvas.</summary>
    public Vector2 ReferenceResolution { get; set; } = new(1920, 1080);

    public void InitMatchWidthOrHeight()
    {
        if (Get<RElement>() is { } scaled)
            scaled.Element.Style.Scale = new Vector2(Math.Min(MuiUtil.CanvasSize.X / ReferenceResolution.X, 1));
    }

    protected override void Start() => InitMatchWidthOrHeight();
}
