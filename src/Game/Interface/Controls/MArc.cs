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

    protected override bool IsPainted => _arcWidth > 0 && _startAngle != _endAngle;

    /// The renderer gives it its colour.
    protected override Color? PaintedColor => _arcColor;

    protected override Rect PaintedArea
    {
        get
        {
            var (middle, reach) = (InnerBox.Center, _arcRadius + _arcWidth / 2 + 1);
            return new Rect(middle.X - reach, middle.Y - reach, 2 * reach, 2 * reach);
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
        if (field.Equals(value))
            return;
        field = value;
        MarkPaint();
    }
}
