using Engine.Assets;
using Veyra.Config;

namespace Veyra.Stage.Avatar;

/// <summary>Defines up to which distance and number characters are shown in full detail, for each graphics quality.</summary>
public sealed class AvatarLodConfig : DataAsset
{
    const float UsualDistance = 6.5f;
    const int UsualCount = 10;

    public LodDistanceInfo[] Lod1DistanceInfos = [];
    public LodDistanceInfo[] Lod2DistanceInfos = [];
    public LodMaxCountInfo[] Lod0MaxCountInfos = [];

    /// <summary>Returns the distance in metres beyond which the simpler model is used.</summary>
    public float GetLod1Distance(PresetQuality quality) => DistanceFor(quality, Lod1DistanceInfos);

    /// <summary>Returns the distance in metres beyond which the simplest model is used.</summary>
    public float GetLod2Distance(PresetQuality quality) => DistanceFor(quality, Lod2DistanceInfos);

    public int GetLod0MaxCount(PresetQuality quality)
    {
        foreach (var info in Lod0MaxCountInfos)
            if (info.Quality == quality)
                return info.MaxCount;
        return UsualCount;
    }

    static float DistanceFor(PresetQuality quality, LodDistanceInfo[] infos)
    {
        foreach (var info in infos)
            if (info.Quality == quality)
                return info.LodDistance;
        return UsualDistance;
    }
}
