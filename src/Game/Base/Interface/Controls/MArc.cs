using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>Draws an arc around the element's centre. Angles are in degrees, clockwise from the right.</summary>
public class MArc : Element
{
    public const string ussClassName = "m-arc";

    float start, end, width, radius;
    Color color = Color.Clear;

    public MArc()
    {
        Picking = Picking.Ignore;
        AddClass(ussClassName);
    }

    public float startAngle { get => start; set => Change(ref start, value); }

    public float endAngle { get => end; set => Change(ref end, value); }

    public Color arcColor { get => color; set => Change(ref color, value); }

    public float arcWidth { get => width; set => Change(ref width, value); }

    public float arcRadius { get => radius; set => Change(ref radius, value); }

    protected override bool IsPainted => width > 0 && start != end;

    /// <summary>The colour in which the renderer draws the arc.</summary>
    protected override Color? PaintedColor => color;

    /// <summary>
    /// The area in which the arc is drawn: all quadrants that it touches. The area therefore stays the same while a gauge moves within a
    /// quadrant.
    /// </summary>
    protected override Rect PaintedArea
    {
        get
        {
            var line = width / 2 + 1;
            var reach = radius + width / 2 + 1;
            var sweep = this.end - start;
            var end = start + (sweep < 0 && sweep > -360 ? sweep + 360 : MathF.Abs(sweep));
            var (min, max) = (new Vector2(-line), new Vector2(line));
            for (var quarter = (int)MathF.Floor(start / 90); quarter * 90 < end; quarter++)
            {
                // Quadrants are counted clockwise from the lower right.
                var side = (quarter % 4 + 4) % 4;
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
        painter.StrokeColor = Color.White;
        painter.LineWidth = width;
        painter.BeginPath();
        painter.Arc(InnerBox.Center, radius, start, end);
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
        if (field.Equals(value))
            return;
        field = value;
        MarkPaint();
    }
}
