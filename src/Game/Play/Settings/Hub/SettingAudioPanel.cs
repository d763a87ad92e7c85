/*
 * Connects the voice chat dropdowns and five volume sliders to the player's audio settings. Each
 * control starts with the current setting. A dropdown's choice takes effect and is saved at once,
 * while a slider previews its volume during the drag and applies and saves it at the end.
 */
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

/// <summary>The settings page for voice chat and volumes.</summary>
public sealed class SettingAudioPanel : UIPanel<SettingAudioView>
{
    /// <summary>
    /// SettingPanel closes this page from its own GoBack.
    /// </summary>
    public override bool GoBack() => false;

    static UserAudioSettingControl Settings => UserSettingManager.AudioControl;

    protected override Task OnOpen()
    {
        // The new mode may be refused. ShowMicrophone then sets the dropdown back to the mode in
        // the settings, and does the same when the mode is switched elsewhere.
        Fill(View.voiceInputModeDropdown, SettingType.VoiceInputMode, (int)Settings.GetVoiceInputMode(),
            index => MicrophoneChoice.Set((VoiceInputMode)index, refused: ShowMicrophone));
        Listen(VoiceEvents.SwitchVoiceChatInputMode, _ => ShowMicrophone());
        Fill(View.voiceChatChannelDropdown, SettingType.VoiceChatChannel, (int)Settings.GetVoiceChatChannel(), static index =>
        {
            Settings.PreviewVoiceChatChannel((VoiceChatChannel)index);
            Settings.ApplyVoiceChatChannel();
        });
        // No reference to the row is kept here, since the handlers it sets on the slider and the
        // icon keep it alive.
        _ = new VolumeRow(View.masterVolumeSlider, View.masterVolumeLabelPro, View.masterVolumeTalkingVector, View.masterVolumeMuteVector,
            View.masterVolumeIconConGroup,
            Settings.GetMasterMusicVolume(), Settings.PreviewMasterMusicVolume, Save(Settings.ApplyMasterMusicVolume));
        _ = new VolumeRow(View.bgmVolumeSlider, View.bgmVolumeLabelPro, View.bgmVolumeTalkingVector, View.bgmVolumeMuteVector,
            View.bgmVolumeIconConGroup,
            Settings.GetBGMVolume(), Settings.PreviewBGMVolume, Save(Settings.ApplyBGMVolume));
        _ = new VolumeRow(View.soundVolumeSlider, View.soundVolumeLabelPro, View.soundVolumeTalkingVector, View.soundVolumeMuteVector,
            View.soundVolumeIconConGroup,
            Settings.GetSoundEffectVolume(), Settings.PreviewSoundEffectVolume, Save(Settings.ApplySoundEffectVolume));
        _ = new VolumeRow(View.voiceChatVolumeSlider, View.voiceChatVolumeLabelPro, View.voiceChatVolumeTalkingVector,
            View.voiceChatVolumeMuteVector, View.voiceChatVolumeIconConGroup,
            Settings.GetVoiceChatVolume(), Settings.PreviewVoiceChatVolume, Save(Settings.ApplyVoiceChatVolume));
        _ = new VolumeRow(View.radioVolumeSlider, View.radioVolumeLabelPro, View.radioVolumeTalkingVector, View.radioVolumeMuteVector,
            View.radioVolumeIconConGroup,
            Settings.GetRadioVolume(), Settings.PreviewRadioVolume, Save(Settings.ApplyRadioVolume));
        return Task.CompletedTask;
    }

    void ShowMicrophone() => View.voiceInputModeDropdown.SetOption((int)Settings.GetVoiceInputMode());

    /// <summary>
    /// Without a configuration row, the dropdown keeps the options it has, but a choice is still
    /// handled. The handler is added after the list is filled, and onChange runs before Save so
    /// that the new value is the one stored.
    /// </summary>
    static void Fill(MDropdown dropdown, SettingType type, int chosen, Action<int> onChange)
    {
        if (UserSettingConfig.AudioConfig.TryGetValue(type, out var row))
            dropdown.SetOptionList(row.options, chosen);
        dropdown.onChange += index =>
        {
            onChange(index);
            UserSettingManager.Save();
        };
    }

    /// <summary>
    /// Builds the action for the end of a drag. It applies the previewed volume first, because Save
    /// is meant to store the applied one.
    /// </summary>
    static Action Save(Action apply) => () =>
    {
        apply();
        UserSettingManager.Save();
    };
}
