using Veyra.Config;

namespace Veyra.World.Avatar;

public sealed class LodDistanceInfo
{
    public PresetQuality Quality;
    public float LodDistance;
}
