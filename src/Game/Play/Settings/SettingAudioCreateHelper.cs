namespace Veyra.Play.Settings;

/// <summary>The settings page for volumes. A volume changes while its slider is dragged, and is stored when the drag ends.</summary>
public sealed class SettingAudioCreateHelper : BaseSettingCreate
{
    static UserAudioSettingControl Settings => UserSettingManager.AudioControl;

    private protected override IEnumerable<(string, IEnumerable<Func<Task<UIWidget?>>>)> Sections =>
    [
        ("#音效",
        [
            Volume("#主音量", Settings.GetMasterMusicVolume(), Settings.PreviewMasterMusicVolume, Settings.ApplyMasterMusicVolume),
            Volume("#音乐", Settings.GetBGMVolume(), Settings.PreviewBGMVolume, Settings.ApplyBGMVolume),
            Volume("#效果音", Settings.GetSoundEffectVolume(), Settings.PreviewSoundEffectVolume, Settings.ApplySoundEffectVolume),
            Volume("#电台", Settings.GetRadioVolume(), Settings.PreviewRadioVolume, Settings.ApplyRadioVolume),
            Volume("#语音音量", Settings.GetVoiceChatVolume(), Settings.PreviewVoiceChatVolume, Settings.ApplyVoiceChatVolume),
        ]),
    ];

    static Func<Task<UIWidget?>> Volume(string label, int value, Action<int> preview, Action apply) =>
        Slider(label, value, 0, 100, preview, end =>
    {
        preview(end);
        apply();
        UserSettingManager.Save();
    });
}
