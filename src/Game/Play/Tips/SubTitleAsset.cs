using Engine.Animation;

namespace Veyra.Play.Tips;

/// A line at the bottom of the screen while the clip plays.
public sealed class SubTitleAsset : TimelineClipAsset
{
    /// Its key, or the text itself.
    public string subTitle = "";

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new SubTitleClip(subTitle);

    sealed class SubTitleClip(string text) : TimelineBehaviour
    {
        const int FontSize = 56;

        int id = -1;

        public override void OnClipStart() => id = MuiUtil.ShowNewSubtitles(new SubtitlesInfo(1, text, 0, FontSize));

        public override void OnClipEnd() => MuiUtil.RemoveSubtitles(id);
    }
}
