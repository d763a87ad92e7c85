using Engine.Assets;

namespace Veyra.Stage.Streaming;

/// The coarse content of a scene: a record for each node of the quadtree that stands for its whole area from afar.
public sealed class HLodInstance : DataAsset
{
    public int[] hlodKeys = [];
    public HLodInstanceData[] hlodValues = [];

    Dictionary<int, HLodInstanceData>? hlodInstanceDics;

    public bool TryGetValue(int id, out HLodInstanceData? data) =>
        (hlodInstanceDics ??= hlodKeys.Zip(hlodValues)
            .ToDictionary(static entry => entry.First, static entry => entry.Second)).TryGetValue(id, out data);
}
