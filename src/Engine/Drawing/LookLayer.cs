namespace Engine.Drawing;

/// A look that somebody gives the picture for as long as it lies in Graphics.Looks. Later ones lie over earlier ones.
public sealed class LookLayer(PictureLook look)
{
    public PictureLook Look { get; } = look;

    /// From 0, when nothing is seen of it, to 1.
    public float Weight { get; set; } = 1;
}
