namespace Engine.Interface;

public partial class Element
{
    internal FitMemory Fits;

    /// <summary>Position relative to the parent, and size, from the last layout. NaN before the first layout.</summary>
    public Rect Box { get; private set; } = new(float.NaN, float.NaN, float.NaN, float.NaN);

    /// <summary>The content area, without border and padding.</summary>
    public Rect InnerBox
    {
        get
        {
            var (start, end) = FlexLayout.Edges(this, Box.Width);
            return new Rect(start.X, start.Y, MathF.Max(Box.Width - start.X - end.X, 0), MathF.Max(Box.Height - start.Y - end.Y, 0));
        }
    }

    /// <summary>Bounding box on the canvas of the root, including all transforms.</summary>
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

    /// <summary>Transforms from the element's local space to the canvas. The origin of the local space is the upper left corner.</summary>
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

    /// <summary>Transforms to the parent's space: scale, rotation about the transform origin, then translation.</summary>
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

    /// <summary>True if the size depends on the element's own content, such as text, instead of its children.</summary>
    protected internal virtual bool HasOwnSize => false;

    /// <summary>Returns the size of the element's own content if it may be this wide.</summary>
    protected internal virtual Vector2 MeasureOwn(float width) => Vector2.Zero;

    /// <summary>Converts a point on the canvas to the element's local space.</summary>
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
