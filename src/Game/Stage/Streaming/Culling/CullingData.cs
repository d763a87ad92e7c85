using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// A box in the world whose owner wants to know whether it is seen: at first, and whenever that changes. It stays where it
/// was when it was registered.
public sealed class CullingData
{
    public Bounds bounds;
    public Action<bool>? visibleHandler;
    public Action<bool>? occlusionHandler;
    public bool isVisible;

    /// False for what is hidden behind others.
    public bool isOccluded;

    /// Only near the camera: there are thousands.
    internal void Draw(bool isSeen)
    {
        if (Vector3.Distance(bounds.Center, StreamingSceneManager.WorldCameraCenterPosition) < 150)
            DebugLines.DrawBox(bounds, Color32.Rgb(isSeen ? 0x00FF00 : 0xFF0000));
    }
}
