/*
 * Pairs a quality preset with a maximum count, which isn't enforced here.
 */
using Veyra.Config;

namespace Veyra.Stage.Avatar;

public sealed class LodMaxCountInfo
{
    public PresetQuality Quality;
    public int MaxCount;
}
