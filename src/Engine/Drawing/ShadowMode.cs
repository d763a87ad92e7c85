namespace Engine.Drawing;

public enum ShadowMode
{
    Cast,
    None,

    /// <summary>The object casts a shadow but is invisible itself.</summary>
    Only,
}
