using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Jumps to another time of the timeline.</summary>
public sealed class JumpToTimeAsset : TimelineClipAsset
{
    /// <summary>Seconds from the start of the timeline.</summary>
    public float targetTime;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new JumpClip(() => player.Time = targetTime);
}
