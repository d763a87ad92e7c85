/*
 * Pairs a graphics quality with a maximum count, as plain data.
 */
using Veyra.Gameplay.Modules;

namespace Veyra.Gameplay.Config;

public sealed class LodMaxCountInfo
{
    public PresetQuality Quality;
    public int MaxCount;
}
