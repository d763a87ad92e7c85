namespace Engine.Drawing;

/// Where in the main camera's picture a pass takes its turn.
public enum FramePoint
{
    /// After all that covers what lies behind it; the sky comes later.
    AfterSolid,

    /// After the sky and all that one sees through.
    AfterScene,
}
