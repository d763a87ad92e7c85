namespace Engine.Drawing;

/// What a camera finds in its target when it begins.
public enum ClearFlags
{
    /// The sky behind everything.
    Sky,

    /// One colour.
    Color,

    /// The picture stays; what this camera draws lies in front of it.
    Depth,
    Nothing,
}
