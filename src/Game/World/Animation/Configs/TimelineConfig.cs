/*
 * Holds the timelines that AnimationManager copies into its table by name.
 */
using Engine.Animation;
using Engine.Assets;

namespace Veyra.World.Animation;

public sealed class TimelineConfig : DataAsset
{
    public Dictionary<string, TimelineAsset> timelines = [];
}
