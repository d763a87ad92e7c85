using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Jumps to a named position of the timeline. If that position lies earlier, the part between repeats forever.</summary>
public sealed class JumpToNameAsset : TimelineClipAsset
{
    public string targetName = "";

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) =>
        new JumpClip(() => JumpTargetAsset.Jump(player, targetName));
}
