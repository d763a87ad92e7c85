using Veyra.Config;

namespace Veyra.World.Avatar;

public sealed class LodMaxCountInfo
{
    public PresetQuality Quality;
    public int MaxCount;
}
