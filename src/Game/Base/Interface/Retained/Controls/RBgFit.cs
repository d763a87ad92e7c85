using System.Numerics;
using Engine.Interface;

namespace RUI;

/// <summary>Enlarges a background so that it always covers the screen. It is never shrunk.</summary>
public sealed class RBgFit : Behaviour
{
    public enum BgFitType { Free, FullScreen, FitScaleFull, FitWidth, FitHeight }

    Vector2 fitted;

    public BgFitType FitType { get; set; } = BgFitType.FitScaleFull;

    public void FitBg()
    {
        // The background's own size is known only after its first layout.
        if (FitType == BgFitType.Free || Get<RElement>() is not { Element: { } element }
            || FitType != BgFitType.FullScreen && float.IsNaN(element.Box.Width))
            return;
        var screen = fitted = MuiUtil.CanvasSize;
        (element.Style.Position, element.Style.Left, element.Style.Top) = (Position.Absolute, 0, 0);
        var size = new Vector2(element.Box.Width, element.Box.Height);
        if (FitType == BgFitType.FullScreen || size.X <= 0 || size.Y <= 0)
        {
            (element.Style.Width, element.Style.Height) = (screen.X, screen.Y);
            return;
        }
        var (wide, high) = (screen.X / size.X, screen.Y / size.Y);
        var scale = FitType switch { BgFitType.FitWidth => wide, BgFitType.FitHeight => high, _ => Math.Max(wide, high) };
        if (scale > 1)
            (element.Style.Width, element.Style.Height) = (size.X * scale, size.Y * scale);
    }

    protected override void Update()
    {
        if (fitted != MuiUtil.CanvasSize)
            FitBg();
    }
}
