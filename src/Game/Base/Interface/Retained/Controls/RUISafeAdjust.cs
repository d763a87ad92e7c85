using Engine.Interface;

namespace RUI;

/// <summary>Keeps its element away from the left and right edges of the screen, where a device may have a notch.</summary>
public sealed class RUISafeAdjust : Behaviour
{
    /// <summary>Distance from the edges in units of the canvas.</summary>
    public float SafeAreaSize { get; set; } = 88;

    public void AdjustSafeSize()
    {
        if (Get<RElement>() is not { Element.Style: { } style })
            return;
        (style.Position, style.Top, style.Bottom) = (Position.Absolute, 0, 0);
        style.Left = style.Right = SafeAreaSize;
    }

    protected override void Start() => AdjustSafeSize();
}
