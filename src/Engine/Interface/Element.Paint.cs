namespace Engine.Interface;

public partial class Element
{
    Painting? painting;

    /// <summary>True if <see cref="Paint"/> draws anything.</summary>
    protected internal virtual bool IsPainted => false;

    /// <summary>Area in local space in which <see cref="Paint"/> draws.</summary>
    protected internal virtual Rect PaintedArea => new(0, 0, Box.Width, Box.Height);

    /// <summary>
    /// Colour of the painting, if it has only one. <see cref="Paint"/> then draws in white and the renderer applies the colour, so that a
    /// new colour needs no repainting.
    /// </summary>
    protected internal virtual Color? PaintedColor => null;

    /// <summary>
    /// Draws the element's own content above its background. The result is cached until <see cref="MarkPaint"/> is called.
    /// </summary>
    protected internal virtual void Paint(Painter painter) { }

    protected internal void MarkPaint()
    {
        ForgetPicture();
        Root?.MarkChanged();
    }

    /// <summary>Adds the cached painting to the quads of the frame.</summary>
    internal virtual void WritePicture(ref QuadWriter to) => Painting.Write(ref to);

    private protected virtual void ForgetPicture() => painting?.Forget();

    private protected void ReleasePicture() => painting?.Release();

    internal Painting Painting => painting ??= new Painting(this);
}
