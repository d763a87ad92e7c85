namespace Engine.Drawing;

/// A piece of a painted texture over the 3D picture. Texture colours are multiplied by their alpha beforehand.
/// Source is in texels: x, y, width, height. Place takes the piece, from its upper left corner, to pixels of the screen,
/// from the upper left corner. Clip cuts on the screen: left, top, right, bottom; without one, zero.
public readonly record struct InterfaceQuad(Texture Texture, Vector4 Source, Matrix3x2 Place, float Opacity = 1, Vector4 Clip = default)
{
    /// Before Place moves it. As large as the source unless it is set.
    public Vector2 Size { get; init; }

    /// Edges that keep their width while the middle stretches, in texels: left, top, right, bottom.
    public Vector4 Slices { get; init; }

    /// How large a texel of these edges is shown.
    public float SliceScale { get; init; } = 1;

    public Color Tint { get; init; } = Color.White;

    public RoundClip Round { get; init; }

    /// Around the first one.
    public RoundClip OuterRound { get; init; }

    /// The texture's colours are not multiplied by their alpha yet.
    public bool IsStraight { get; init; }

    /// Drawn into this picture, which begins transparent, instead of onto the screen.
    public RenderTarget? Target { get; init; }
}
