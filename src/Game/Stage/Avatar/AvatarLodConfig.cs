using Engine.Assets;
using Veyra.Config;

namespace Veyra.Stage.Avatar;

/// How near people are, and how many of them, that are shown in full, for each quality of the picture.
public sealed class AvatarLodConfig : DataAsset
{
    const float UsualDistance = 6.5f;
    const int UsualCount = 10;

    public LodDistanceInfo[] Lod1DistanceInfos = [];
    public LodMaxCountInfo[] Lod0MaxCountInfos = [];

    /// In metres.
    public float GetLod1Distance(PresetQuality quality)
    {
        foreach (var info in Lod1DistanceInfos)
            if (info.Quality == quality)
                return info.LodDistance;
        return UsualDistance;
    }

    public int GetLod0MaxCount(PresetQuality quality)
    {
        foreach (var info in Lod0MaxCountInfos)
            if (info.Quality == quality)
                return info.MaxCount;
        return UsualCount;
    }
}
