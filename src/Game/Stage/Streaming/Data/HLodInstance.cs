using Engine.Assets;

namespace Veyra.Stage.Streaming;

/// <summary>The simplified content of a scene for distant areas. It has an entry for each node of the quadtree.</summary>
public sealed class HLodInstance : DataAsset
{
    public int[] hlodKeys = [];
    public HLodInstanceData[] hlodValues = [];

    Dictionary<int, HLodInstanceData>? hlodInstanceDics;

    public bool TryGetValue(int id, out HLodInstanceData? data) =>
        (hlodInstanceDics ??= hlodKeys.Zip(hlodValues)
            .ToDictionary(static entry => entry.First, static entry => entry.Second)).TryGetValue(id, out data);
}
