using Engine.Animation;

namespace Veyra.World.Animation;

/// A named place in a timeline.
public sealed class JumpTargetAsset : TimelineClipAsset
{
    public string name = "";

    /// Goes on from the first place of this name. False when there is none.
    public static bool Jump(TimelinePlayer player, string name)
    {
        foreach (var track in player.Asset?.Tracks ?? [])
            if (track is TimeControlTrack)
                foreach (var clip in track.Clips)
                    if (clip.Asset is JumpTargetAsset target && target.name == name)
                    {
                        player.Time = clip.Start;
                        return true;
                    }
        return false;
    }

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new Nothing();

    sealed class Nothing : TimelineBehaviour;
}
