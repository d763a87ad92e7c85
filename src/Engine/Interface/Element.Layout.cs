namespace Engine.Interface;

public partial class Element
{
    internal FitMemory Fits;

    /// Place in the parent and size, as the last layout left them; not a number before the first.
    public Rect Box { get; private set; } = new(float.NaN, float.NaN, float.NaN, float.NaN);

    /// The size without borders and padding.
    public Rect InnerBox
    {
        get
        {
            var (start, end) = FlexLayout.Edges(this, Box.Width);
            return new Rect(start.X, start.Y, MathF.Max(Box.Width - start.X - end.X, 0), MathF.Max(Box.Height - start.Y - end.Y, 0));
        }
    }

    /// The box that holds it on the canvas of its root, with all that moves, turns and scales it.
    public Rect WorldBox
    {
        get
        {
            var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
            var toRoot = ToRoot;
            for (var corner = 0; corner < 4; corner++)
            {
                var point = Vector2.Transform(Box.Size * new Vector2(corner & 1, corner >> 1), toRoot);
                (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));
            }
            return Rect.Between(min, max);
        }
    }

    /// From the element's own space, whose origin is its upper left corner, to the canvas.
    public Matrix3x2 ToRoot
    {
        get
        {
            var matrix = Matrix3x2.Identity;
            for (var element = this; element != null; element = element.Parent)
                matrix *= element.ToParent;
            return matrix;
        }
    }

    /// Scaled, then turned, then moved, about its own origin.
    internal Matrix3x2 ToParent
    {
        get
        {
            var box = Box;
            var move = this[StyleProperty.Translate].Lengths.Of(box.Size) + box.Position;
            var scale = this[StyleProperty.Scale].Vector;
            var turn = this[StyleProperty.Rotate].Number;
            if (turn == 0 && scale == Vector2.One)
                return Matrix3x2.CreateTranslation(move);
            var origin = this[StyleProperty.TransformOrigin].Lengths.Of(box.Size);
            return Matrix3x2.CreateTranslation(-origin) * Matrix3x2.CreateScale(scale)
                * Matrix3x2.CreateRotation(turn * Angles.ToRadians) * Matrix3x2.CreateTranslation(origin + move);
        }
    }

    /// The element sizes itself by what it shows instead of by its children.
    protected internal virtual bool HasOwnSize => false;

    /// The size of what it shows when it may be this wide.
    protected internal virtual Vector2 MeasureOwn(float width) => Vector2.Zero;

    /// A point on the canvas, seen from the element's upper left corner.
    public Vector2 FromRoot(Vector2 point) =>
        Matrix3x2.Invert(ToRoot, out var back) ? Vector2.Transform(point, back) : new Vector2(float.NaN);

    protected internal void MarkLayout()
    {
        for (var element = this; element != null; element = element.Parent)
            element.Fits.Forget();
        Root?.MarkChanged();
    }

    internal void Place(Vector2 position, Vector2 size)
    {
        var box = new Rect(position.X, position.Y, size.X, size.Y);
        if (box == Box)
            return;
        var old = Box;
        Box = box;
        if (old.Size != size)
            MarkPaint();
        if (Hears(typeof(GeometryChangedEvent)))
            Root?.Moved.Add((this, old));
    }
}
