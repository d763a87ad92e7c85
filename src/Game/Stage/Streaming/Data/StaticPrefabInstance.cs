/*
 * Lists the templates placed in a scene, each with its path and matrix.
 */
using Engine.Assets;

namespace Veyra.Stage.Streaming;

public sealed class StaticPrefabInstance : DataAsset
{
    public List<StaticPrefabInstanceData> prefabs = [];
}
