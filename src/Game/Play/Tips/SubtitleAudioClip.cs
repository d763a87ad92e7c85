using Engine.Animation;

namespace Veyra.Play.Tips;

/// Somebody speaks, and one reads it in one's own language. Who goes on after a pause doesn't begin anew.
[StandIn("voices in each language")]
public sealed class SubtitleAudioClip : TimelineClipAsset
{
    public Dictionary<EGameLanguage, string> _subtitleTexts = [];

    /// The sound.
    public string externalEventName = "";

    /// The named object of the scene that says it. Without one it is the timeline's owner.
    public string emitter = "";

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new SubtitleAudioBehaviour(this, player);

    sealed class SubtitleAudioBehaviour(SubtitleAudioClip clip, TimelinePlayer player) : TimelineBehaviour
    {
        int subtitleId = -1;
        bool isPlaying;

        public override void OnClipStart()
        {
            if (!isPlaying && clip.externalEventName.Length > 0)
                AudioManager.Play3DAudioAt(clip.externalEventName,
                    player.References.GetValueOrDefault(clip.emitter).Alive() ?? player.Object);
            isPlaying = true;
            subtitleId = MuiUtil.ShowNewSubtitles(
                new SubtitlesInfo(1, clip._subtitleTexts.GetValueOrDefault(LocalizationManager.CurLanguage, ""), 0));
        }

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime) =>
            isPlaying = time < duration;

        public override void OnClipEnd() => MuiUtil.RemoveSubtitles(subtitleId);
    }
}
