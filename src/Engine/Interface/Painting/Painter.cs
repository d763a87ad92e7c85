using SkiaSharp;

namespace Engine.Interface;

/// <summary>Draws lines and shapes in the local space of an element. Angles are in degrees, clockwise from the right.</summary>
public readonly struct Painter
{
    static readonly SKPaint stroke = new()
        { IsAntialias = true, IsStroke = true, StrokeCap = SKStrokeCap.Butt, StrokeJoin = SKStrokeJoin.Round };
    static readonly SKPaint fill = new() { IsAntialias = true };
    static readonly SKPathBuilder path = new();

    /// <summary>Creates a painter and resets the line ends, which the previous element may have changed.</summary>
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

    /// <summary>Adds an arc, clockwise from one angle to the other. With 360 degrees or more it is a full circle.</summary>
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

    /// <summary>Fills the path. Parts with the opposite winding become holes.</summary>
    public void Fill()
    {
        using var shape = path.Snapshot();
        Canvas.DrawPath(shape, fill);
    }
}
