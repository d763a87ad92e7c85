using Engine.Assets;
using Veyra.Gameplay.Modules;

namespace Veyra.Gameplay.Config;

/// How near people are, and how many of them, that are shown in full, for each quality of the picture.
public sealed class AvatarLodConfig : DataAsset
{
    const float UsualDistance = 6.5f;
    const int UsualCount = 10;

    public LodDistanceInfo[] Lod1DistanceInfos = [];
    public LodMaxCountInfo[] Lod0MaxCountInfos = [];

    /// In metres.
    public float GetLod1Distance(PresetQuality quality) => Array.Find(Lod1DistanceInfos, info => info.Quality == quality)?.LodDistance ?? UsualDistance;

    public int GetLod0MaxCount(PresetQuality quality) => Array.Find(Lod0MaxCountInfos, info => info.Quality == quality)?.MaxCount ?? UsualCount;
}
