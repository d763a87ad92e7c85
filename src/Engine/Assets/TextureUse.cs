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

    /// Lies in the file as it was packed by who made it, and has no smaller sizes: a photograph would take ten times the room.
    Packed = 4,
}
