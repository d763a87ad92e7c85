using Engine.Assets;

namespace Veyra.World.Streaming;

public sealed class StaticPrefabInstance : DataAsset
{
    public List<StaticPrefabInstanceData> prefabs = [];
}
