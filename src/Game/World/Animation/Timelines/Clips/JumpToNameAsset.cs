using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Goes on from a named place of the timeline. Behind that place, all between the two is played again and again.</summary>
public sealed class JumpToNameAsset : TimelineClipAsset
{
    public string targetName = "";

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new JumpClip(() => JumpTargetAsset.Jump(player, targetName));
}
