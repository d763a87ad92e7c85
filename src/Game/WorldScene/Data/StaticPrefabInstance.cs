/*
 * An asset holding a list of prefab records, empty until filled.
 */
using Engine.Assets;

namespace Veyra.WorldScene;

public sealed class StaticPrefabInstance : DataAsset
{
    public List<StaticPrefabInstanceData> prefabs = [];
}
