namespace Engine.Drawing;

/// <summary>The constants and draws of one camera.</summary>
struct View
{
    internal ViewConstants Constants;

    /// <summary>Target of the camera, or null for the window.</summary>
    internal RenderTarget? Target;

    internal ClearFlags Clear;
    internal Vector4 Background;

    /// <summary>Range of the packet's draws with opaque materials.</summary>
    internal Range Solid;

    /// <summary>Range of the packet's draws with transparent materials.</summary>
    internal Range SeenThrough;

    /// <summary>Range of the packet's passes.</summary>
    internal Range Passes;
}
