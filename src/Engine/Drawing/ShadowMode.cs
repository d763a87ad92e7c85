namespace Engine.Drawing;

public enum ShadowMode
{
    Cast,
    None,

    /// Casts a shadow and is not seen itself.
    Only,
}
