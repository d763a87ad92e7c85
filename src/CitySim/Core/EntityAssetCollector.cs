using Engine.Assets;

namespace CitySim.Core;

/// The scenes and things of the city's simulation: the address of each name.
public sealed class EntityAssetCollector : DataAsset
{
    public Dictionary<string, string> EntityScenes = [], EntityPrefabs = [];
}
