namespace Engine.Drawing;

/// <summary>
/// A piece of a texture that is drawn over the 3D picture. Source is the piece in texels: x, y, width, height. Place transforms it to
/// pixels from the screen's upper left corner. Clip is the visible rectangle in pixels: left, top, right, bottom; zero for no clipping. The
/// texture's colours are premultiplied by alpha.
/// </summary>
public readonly record struct InterfaceQuad(Texture Texture, Vector4 Source, Matrix3x2 Place, float Opacity = 1, Vector4 Clip = default)
{
    /// <summary>Size before Place transforms it. The size of the source by default.</summary>
    public Vector2 Size { get; init; }

    /// <summary>Widths of the edges that aren't stretched with the middle, in texels: left, top, right, bottom.</summary>
    public Vector4 Slices { get; init; }

    /// <summary>Scale of the edges given by <see cref="Slices"/>.</summary>
    public float SliceScale { get; init; } = 1;

    public Color Tint { get; init; } = Color.White;

    public RoundClip Round { get; init; }

    /// <summary>A second rounded clip, outside of <see cref="Round"/>.</summary>
    public RoundClip OuterRound { get; init; }

    /// <summary>Whether the texture's colours aren't premultiplied by alpha.</summary>
    public bool IsStraight { get; init; }

    /// <summary>The target to draw into instead of the screen. It is transparent at first.</summary>
    public RenderTarget? Target { get; init; }
}
