using System.Numerics;
using Engine.Interface;

namespace RUI;

/// <summary>Enlarges a background so that it always covers the screen, and centres it. It is never shrunk.</summary>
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
        var size = new Vector2(element.Box.Width, element.Box.Height);
        if (FitType == BgFitType.FullScreen || size.X <= 0 || size.Y <= 0)
            size = screen;
        var (wide, high) = (screen.X / size.X, screen.Y / size.Y);
        size *= Math.Max(FitType switch { BgFitType.FitWidth => wide, BgFitType.FitHeight => high, _ => Math.Max(wide, high) }, 1);
        (element.Style.Width, element.Style.Height) = (size.X, size.Y);
        element.Style.Position = Position.Absolute;
        (element.Style.Left, element.Style.Top) = ((screen.X - size.X) / 2, (screen.Y - size.Y) / 2);
    }

    protected override void Update()
    {
        if (fitted != MuiUtil.CanvasSize)
            FitBg();
    }
}
