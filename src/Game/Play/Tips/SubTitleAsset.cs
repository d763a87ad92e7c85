using Engine.Animation;

namespace Veyra.Play.Tips;

/// <summary>Timeline clip that shows a subtitle.</summary>
public sealed class SubTitleAsset : TimelineClipAsset
{
    /// <summary>Localisation key of the subtitle, or the text itself.</summary>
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
