namespace Engine.Drawing;

/// <summary>A look that changes the whole picture while it is in Graphics.Looks. Later layers are applied over earlier ones.</summary>
public sealed class LookLayer(PictureLook look)
{
    public PictureLook Look { get; } = look;

    /// <summary>Strength of the look, from 0 (invisible) to 1.</summary>
    public float Weight { get; set; } = 1;
}
