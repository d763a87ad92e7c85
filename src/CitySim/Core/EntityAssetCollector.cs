using Engine.Assets;

namespace CitySim.Core;

/// <summary>Maps the names of the simulation's entity scenes and prefabs to the addresses of their files.</summary>
public sealed class EntityAssetCollector : DataAsset
{
    public Dictionary<string, string> EntityScenes = [], EntityPrefabs = [];
}
