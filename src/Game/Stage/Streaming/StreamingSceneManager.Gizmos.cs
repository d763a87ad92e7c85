using Engine.Drawing;

namespace Veyra.Stage.Streaming;

public sealed partial class StreamingSceneManager
{
    /// Shows how the world is cut, what the camera has in its view, and the point that detail follows.
    protected override void OnDrawGizmos()
    {
        if (!drawGizmos || curScenePath == null)
            return;
        foreach (var node in targetLayerNodes)
            node.OnDrawGizmos();
        DetailFrustumCulling.OnDrawGizmos();
        BlockFrustumCulling.OnDrawGizmos();
        OcclusionCulling.OnDrawGizmos();
        DebugLines.DrawBox(Bounds.Around(WorldRendererCenterPosition, new Vector3(2)), Color32.Rgb(0xFFFFFF));
    }
}
