using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

/// <summary>
/// The settings page for volumes and the microphone. A volume changes while its slider is dragged, and is stored when the drag ends.
/// </summary>
public sealed class SettingAudioCreateHelper : BaseSettingCreate
{
    SettingsDropWidget? microphone;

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
        ("#语音",
        [
            Choice("#语音输入", [.. UserSettingConfig.AudioConfig[SettingType.VoiceInputMode].options], (int)Settings.GetVoiceInputMode(),
                OnMicrophoneChange, row =>
                {
                    microphone = row;
                    row.Listen(VoiceEvents.SwitchVoiceChatInputMode, _ => ShowMicrophone());
                }),
        ]),
    ];

    void OnMicrophoneChange(int index) => MicrophoneChoice.Set((VoiceInputMode)index, refused: ShowMicrophone);

    /// <summary>Selects the mode in force. It isn't the chosen one if the player refuses the microphone or has none.</summary>
    void ShowMicrophone() => microphone?.View.sectionDropdown.SetOption((int)Settings.GetVoiceInputMode());

    static Func<Task<UIWidget?>> Volume(string label, int value, Action<int> preview, Action apply) =>
        Slider(label, value, 0, 100, preview, end =>
    {
        preview(end);
        apply();
        UserSettingManager.Save();
    });
}
