using Engine.Animation;

namespace Veyra.Play.Tips;

/// Somebody speaks, and one reads it in one's own language. Who goes on after a pause doesn't begin anew.
[StandIn("voices in each language: nobody has spoken them")]
public sealed class SubtitleAudioClip : TimelineClipAsset
{
    public Dictionary<EGameLanguage, string> _subtitleTexts = [];

    /// The sound.
    public string externalEventName = "";

    /// The named object of the scene that says it. Without one it is the timeline's owner.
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
