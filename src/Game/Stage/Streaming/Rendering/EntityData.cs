using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// An object that shows one instance.
public sealed class EntityData(MeshRenderer meshRenderer)
{
    public readonly MeshRenderer meshRenderer = meshRenderer;

    internal float freeTime;

    public SceneObject gameObject => meshRenderer.Object;
}
