namespace Engine.Drawing;

/// What one camera sees.
struct View
{
    internal ViewConstants Constants;

    /// Null for the window.
    internal RenderTarget? Target;

    internal ClearFlags Clear;
    internal Vector4 Background;

    /// Runs of the packet's draws.
    internal Range Solid, SeenThrough;

    /// A run of the packet's passes.
    internal Range Passes;
}
