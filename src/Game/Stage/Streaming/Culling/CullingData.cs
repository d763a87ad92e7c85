using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>
/// A box in the world whose owner is notified when its visibility changes, and once at the beginning. Its position is fixed when it is
/// registered.
/// </summary>
public sealed class CullingData
{
    public Bounds bounds;
    public Action<bool>? visibleHandler;
    public Action<bool>? occlusionHandler;
    public bool isVisible;

    /// <summary>Whether the box can be seen, and isn't hidden behind other objects.</summary>
    public bool isOccluded;

    /// <summary>Draws the box for debugging. Only boxes near the camera are drawn, because there are thousands.</summary>
    internal void Draw(bool isSeen)
    {
        if (Vector3.Distance(bounds.Center, StreamingSceneManager.WorldCameraCenterPosition) < 150)
            DebugLines.DrawBox(bounds, Color32.Rgb(isSeen ? 0x00FF00 : 0xFF0000));
    }
}
