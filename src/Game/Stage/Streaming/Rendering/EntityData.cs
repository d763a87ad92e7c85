using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>A scene object that shows a single instance.</summary>
public sealed class EntityData(MeshRenderer meshRenderer)
{
    public readonly MeshRenderer meshRenderer = meshRenderer;

    internal float freeTime;

    public SceneObject gameObject => meshRenderer.Object;
}
