using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>A named position in a timeline, to which other clips can jump.</summary>
public sealed class JumpTargetAsset : TimelineClipAsset
{
    public string name = "";

    /// <summary>Moves the timeline to the first position of this name. Returns false if there is none.</summary>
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
