/*
 * Paints a sector between two angles, given in degrees, into the inner box. Angles and colour come
 * from attributes, style variables or code, and their setters request a repaint.
 */
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>A filled sector of a circle. Its angles and colour can also be set by style sheets.</summary>
public class MPie : Element
{
    public const string ussClassName = "m-pie";

    const string StartAngleProperty = "--start-angle", EndAngleProperty = "--end-angle", FillColorProperty = "--fill-color";

    float start, end;

    public MPie() => AddClass(ussClassName);

    public float startAngle { get => start; set { start = value; MarkPaint(); } }

    public float endAngle { get => end; set { end = value; MarkPaint(); } }

    public Color fillColor { get; set { field = value; MarkPaint(); } } = Color.Clear;

    protected override bool IsPainted => true;

    protected override Color? PaintedColor => fillColor;

    protected override void Paint(Painter painter)
    {
        var inner = InnerBox;
        // Only the width determines the radius; the height just centres the circle vertically.
        var radius = inner.Width / 2;
        var center = new Vector2(inner.X + radius, inner.Center.Y);
        // The shape itself is white, and fillColor is handed to the base class through
        // PaintedColor.
        painter.FillColor = Color.White;
        painter.BeginPath();
        // A sector needs its tip at the centre: 0 to 90 gives a wedge. From 360 on, the arc alone
        // forms the circle, without a line from the centre.
        if (end - start < 360)
            painter.MoveTo(center);
        painter.Arc(center, radius, start, end);
        painter.Fill();
    }

    protected override void OnStyled()
    {
        // A variable that is missing or can't be parsed leaves the current value, such as one from
        // an attribute.
        if (Read(StartAngleProperty) is { } start)
            startAngle = start;
        if (Read(EndAngleProperty) is { } end)
            endAngle = end;
        if (FindVariable(FillColorProperty) is { } text && Color.TryParse(text, out var color))
            fillColor = color;

        float? Read(string property) =>
            float.TryParse(FindVariable(property), System.Globalization.CultureInfo.InvariantCulture, out var number) ? number : null;
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        startAngle = from.Number("start-angle");
        endAngle = from.Number("end-angle");
        fillColor = from.Color("fill-color", Color.Black);
    }
}
