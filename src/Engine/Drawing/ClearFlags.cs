namespace Engine.Drawing;

/// <summary>Says how a camera clears its target before it draws.</summary>
public enum ClearFlags
{
    /// <summary>Fills the background with the sky.</summary>
    Sky,

    /// <summary>Fills the background with Camera.Background.</summary>
    Color,

    /// <summary>Keeps the colours and clears only the depth, so that this camera draws in front of the existing picture.</summary>
    Depth,
    Nothing,
}
