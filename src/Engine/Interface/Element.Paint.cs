namespace Engine.Interface;

public partial class Element
{
    Painting? painting;

    /// Whether Paint has anything to show.
    protected internal virtual bool IsPainted => false;

    /// Where Paint may leave traces, in the element's own space.
    protected internal virtual Rect PaintedArea => new(0, 0, Box.Width, Box.Height);

    /// When all is painted in one colour, Paint uses white and the renderer does the rest: a new colour then costs nothing.
    protected internal virtual Color? PaintedColor => null;

    /// The element's own picture, above its background. Called only after MarkPaint.
    protected internal virtual void Paint(Painter painter) { }

    protected internal void MarkPaint()
    {
        ForgetPicture();
        Root?.MarkChanged();
    }

    /// Writes down what Paint shows.
    internal virtual void WritePicture(ref QuadWriter to) => Painting.Write(ref to);

    private protected virtual void ForgetPicture() => painting?.Forget();

    private protected void ReleasePicture() => painting?.Release();

    internal Painting Painting => painting ??= new Painting(this);
}
