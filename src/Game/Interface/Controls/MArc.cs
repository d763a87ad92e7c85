/*
 * Draws an arc whose look is set by angles, width, radius and colour, from code or from markup
 * attributes. Each setter goes through Change, which asks for a new paint only when the value
 * differs. IsPainted, PaintedArea and PaintedColor tell the base class whether, where and in which
 * colour to draw, and Paint strokes the line itself.
 */
using Engine;
using Engine.Interface;

namespace Veyra.Framework.UI;

/// A part of a circle, drawn as a line around the element's middle. Angles in degrees, clockwise from the right.
public class MArc : Element
{
    public const string ussClassName = "m-arc";

    float _startAngle, _endAngle, _arcWidth, _arcRadius;
    Color _arcColor = Color.Clear;

    public MArc()
    {
        Picking = Picking.Ignore;
        AddClass(ussClassName);
    }

    public float startAngle { get => _startAngle; set => Change(ref _startAngle, value); }

    public float endAngle { get => _endAngle; set => Change(ref _endAngle, value); }

    public Color arcColor { get => _arcColor; set => Change(ref _arcColor, value); }

    public float arcWidth { get => _arcWidth; set => Change(ref _arcWidth, value); }

    public float arcRadius { get => _arcRadius; set => Change(ref _arcRadius, value); }

    /// <summary>
    /// Equal angles give no arc at all; a full circle needs angles that are 360 apart.
    /// </summary>
    protected override bool IsPainted => _arcWidth > 0 && _startAngle != _endAngle;

    /// The renderer gives it its colour.
    protected override Color? PaintedColor => _arcColor;

    /// The quarters of the circle that it reaches: a gauge that moves within one keeps its size.
    protected override Rect PaintedArea
    {
        get
        {
            // Both carry half the line width plus 1 as a margin; radius 50 and width 10 give 6 and
            // 56.
            var (line, reach) = (_arcWidth / 2 + 1, _arcRadius + _arcWidth / 2 + 1);
            var sweep = _endAngle - _startAngle;
            // An arc that ends before it starts runs on through the right: 90 to 0 becomes 90 to
            // 360.
            var end = _startAngle + (sweep < 0 && sweep > -360 ? sweep + 360 : MathF.Abs(sweep));
            var (min, max) = (new Vector2(-line), new Vector2(line));
            for (var quarter = (int)MathF.Floor(_startAngle / 90); quarter * 90 < end; quarter++)
            {
                // Counted from the lower right one.
                var side = (quarter % 4 + 4) % 4;
                // From -90 to 0 just quarter -1 is visited, which is side 3, the upper right. With
                // the numbers above the area then runs from (-6, -56) to (56, 6) around the
                // middle.
                if (side is 0 or 3)
                    max.X = reach;
                else
                    min.X = -reach;
                if (side is 0 or 1)
                    max.Y = reach;
                else
                    min.Y = -reach;
            }
            return Rect.Between(InnerBox.Center + min, InnerBox.Center + max);
        }
    }

    protected override void Paint(Painter painter)
    {
        (painter.StrokeColor, painter.LineWidth) = (Color.White, _arcWidth);
        painter.BeginPath();
        painter.Arc(InnerBox.Center, _arcRadius, _startAngle, _endAngle);
        painter.Stroke();
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        startAngle = from.Number("start-angle");
        endAngle = from.Number("end-angle");
        arcRadius = from.Number("arc-radius");
        arcWidth = from.Number("arc-width");
        arcColor = from.Color("arc-color", Color.Black);
    }

    void Change<T>(ref T field, T value) where T : IEquatable<T>
    {
        // Equals also treats NaN as equal to itself, so it doesn't cause a repaint each time.
        if (field.Equals(value))
            return;
        field = value;
        MarkPaint();
    }
}
