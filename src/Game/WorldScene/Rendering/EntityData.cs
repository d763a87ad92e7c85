using Engine;
using Engine.Drawing;

namespace Veyra.WorldScene;

/// An object that shows one instance.
public sealed class EntityData(MeshRenderer meshRenderer)
{
    public readonly MeshRenderer meshRenderer = meshRenderer;

    internal float _freeTime;

    public SceneObject gameObject => meshRenderer.Object;
}
