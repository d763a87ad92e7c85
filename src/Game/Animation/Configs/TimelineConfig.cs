/*
 * Holds timelines by name, which AnimationManager copies into its own dictionary while it
 * initializes.
 */
using Engine.Animation;
using Engine.Assets;

namespace Veyra.Gameplay.Modules.BigWorld;

public sealed class TimelineConfig : DataAsset
{
    public Dictionary<string, TimelineAsset> timelines = [];
}
