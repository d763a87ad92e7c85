using SkiaSharp;

namespace Engine.Interface;

/// Draws lines and shapes in the space of an element. Angles are in degrees, clockwise from the right.
public readonly struct Painter
{
    static readonly SKPaint stroke = new()
        { IsAntialias = true, IsStroke = true, StrokeCap = SKStrokeCap.Butt, StrokeJoin = SKStrokeJoin.Round };
    static readonly SKPaint fill = new() { IsAntialias = true };
    static readonly SKPathBuilder path = new();

    /// The last element's line ends are not the next one's.
    internal Painter(SKCanvas canvas)
    {
        Canvas = canvas;
        HasRoundEnds = false;
    }

    internal SKCanvas Canvas { get; }

    public Color StrokeColor { set => stroke.Color = value.ToSkia(); }

    public float LineWidth { set => stroke.StrokeWidth = value; }

    public bool HasRoundEnds { set => stroke.StrokeCap = value ? SKStrokeCap.Round : SKStrokeCap.Butt; }

    public Color FillColor { set => fill.Color = value.ToSkia(); }

    public void BeginPath() => path.Reset();

    public void MoveTo(Vector2 to) => path.MoveTo(to.X, to.Y);

    public void LineTo(Vector2 to) => path.LineTo(to.X, to.Y);

    /// Clockwise from one angle to the other; 360 degrees and more are the whole circle.
    public void Arc(Vector2 center, float radius, float from, float to)
    {
        var sweep = to - from;
        if (sweep is >= 360 or <= -360)
        {
            path.AddCircle(center.X, center.Y, radius, SKPathDirection.Clockwise);
            return;
        }
        path.ArcTo(new SKRect(center.X - radius, center.Y - radius, center.X + radius, center.Y + radius), from, sweep < 0 ? sweep + 360
            : sweep, false);
    }

    public void Stroke()
    {
        using var shape = path.Snapshot();
        Canvas.DrawPath(shape, stroke);
    }

    /// What the path winds around, holes by opposite winding.
    public void Fill()
    {
        using var shape = path.Snapshot();
        Canvas.DrawPath(shape, fill);
    }
}
