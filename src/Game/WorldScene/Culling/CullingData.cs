using Engine.Drawing;

namespace Veyra.WorldScene;

/// A box in the world whose owner wants to know whether it is seen. He hears it in every frame, whether or not it changed.
public sealed class CullingData
{
    public Bounds bounds;
    public Action<bool>? visibleHandler;
    public Action<bool>? occlusionHandler;
    public bool isVisible;

    /// False for what is hidden behind others.
    public bool isOccluded;
}
