using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Goes on from another time of the timeline.</summary>
public sealed class JumpToTimeAsset : TimelineClipAsset
{
    /// <summary>Seconds from its beginning.</summary>
    public float targetTime;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new JumpClip(() => player.Time = targetTime);
}
