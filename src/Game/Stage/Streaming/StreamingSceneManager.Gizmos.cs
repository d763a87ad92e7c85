using Engine.Drawing;

namespace Veyra.Stage.Streaming;

public sealed partial class StreamingSceneManager
{
    /// <summary>Draws debug lines for the squares of the world, the culling, and the centre of the detailed area.</summary>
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
