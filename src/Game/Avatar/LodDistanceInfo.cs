/*
 * Pairs a graphics quality with a level-of-detail distance, as plain data.
 */
using Veyra.Gameplay.Modules;

namespace Veyra.Gameplay.Config;

public sealed class LodDistanceInfo
{
    public PresetQuality Quality;
    public float LodDistance;
}
