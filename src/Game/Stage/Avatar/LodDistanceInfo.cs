/*
 * Pairs a quality preset with a distance, as plain mutable data without checks.
 */
using Veyra.Config;

namespace Veyra.Stage.Avatar;

public sealed class LodDistanceInfo
{
    public PresetQuality Quality;
    public float LodDistance;
}
