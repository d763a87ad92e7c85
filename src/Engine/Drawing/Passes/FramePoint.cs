namespace Engine.Drawing;

/// <summary>The moment in the main camera's picture at which a pass is drawn.</summary>
public enum FramePoint
{
    /// <summary>After the opaque objects, before the sky.</summary>
    AfterSolid,

    /// <summary>After the sky and the transparent objects.</summary>
    AfterScene,
}
