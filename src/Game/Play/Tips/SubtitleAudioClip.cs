using Engine.Animation;

namespace Veyra.Play.Tips;

/// <summary>Timeline clip with a spoken line and its subtitle. After a pause of the timeline the line doesn't start again.</summary>
[StandIn("recorded voices for each language, which don't exist yet")]
public sealed class SubtitleAudioClip : TimelineClipAsset
{
    public Dictionary<EGameLanguage, string> _subtitleTexts = [];

    /// <summary>Name of the sound event.</summary>
    public string externalEventName = "";

    /// <summary>Name of the scene object that speaks; empty for the object that plays the timeline.</summary>
    public string emitter = "";

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new SubtitleAudioBehaviour(this, player,
        player.References.GetValueOrDefault(emitter).Alive() ?? player.Object);

    sealed class SubtitleAudioBehaviour(SubtitleAudioClip clip, TimelinePlayer player, SceneObject speaker) : LastingClip(player)
    {
        int subtitleId = -1;

        protected override void Begin()
        {
            if (clip.externalEventName.Length > 0)
                AudioManager.Play3DAudioAt(clip.externalEventName, speaker);
            subtitleId = MuiUtil.ShowNewSubtitles(
                new SubtitlesInfo(1, clip._subtitleTexts.GetValueOrDefault(LocalizationManager.CurLanguage, ""), 0));
        }

        protected override void End() => MuiUtil.RemoveSubtitles(subtitleId);
    }
}
