namespace Engine.Assets;

/// <summary>How a texture is stored and sampled.</summary>
[Flags]
public enum TextureUse : byte
{
    Picture = 0,

    /// <summary>The texture repeats beyond its edges.</summary>
    Repeats = 1,

    /// <summary>The texture is enlarged without smoothing, so that its pixels show as squares.</summary>
    Sharp = 2,

    /// <summary>
    /// The file holds the image in its original compressed format and without mip levels. Photographs would otherwise take about ten times
    /// the space.
    /// </summary>
    Packed = 4,
}
