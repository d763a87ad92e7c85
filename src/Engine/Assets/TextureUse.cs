namespace Engine.Assets;

/// How the pixels of a texture meet its edges and the eye.
[Flags]
public enum TextureUse : byte
{
    Picture = 0,

    /// Goes on beyond its edges.
    Repeats = 1,

    /// Shows its pixels as squares when it is enlarged.
    Sharp = 2,
}
