/*
 * Fills the audio page from the current settings and writes the player's changes back. `OnOpen`
 * ties two dropdowns and five volume rows to `UserSettingManager.AudioControl`, each with a
 * preview and an apply step. `Fill` and `Save` add the storing, which always comes after the apply
 * step.
 */
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.UserSettings;
using static Veyra.Gameplay.Config.ConfigEnum;

namespace Veyra.Gameplay.Modules.UI;

/// Voice chat, and how loud each kind of sound is.
public sealed class SettingAudioPanel : UIPanel
{
    public override PanelEnum Name => PanelEnum.SettingAudio;

    public override Type ViewType => typeof(SettingAudioView);

    static UserAudioSettingControl Settings => UserSettingManager.AudioControl;

    protected override Task OnOpen()
    {
        var view = (SettingAudioView)_baseView!;
        // The current value is cast to an index, and the chosen index back to the enum, so the
        // configured options must stand in the order of `VoiceInputMode`. The same holds for the
        // channel below.
        Fill(view.voiceInputModeDropdown, SettingType.VoiceInputMode, (int)Settings.GetVoiceInputMode(), static index =>
        {
            // A choice from the list is final at once, so apply follows the preview directly.
            Settings.PreviewVoiceInputMode((VoiceInputMode)index);
            Settings.ApplyVoiceInputMode();
        });
        Fill(view.voiceChatChannelDropdown, SettingType.VoiceChatChannel, (int)Settings.GetVoiceChatChannel(), static index =>
        {
            Settings.PreviewVoiceChatChannel((VoiceChatChannel)index);
            Settings.ApplyVoiceChatChannel();
        });
        // Each row gets two separate actions: a preview that takes the volume, and a final step
        // that applies and saves it. The five rows differ only in their elements and in the
        // setting behind them.
        _ = new VolumeRow(view.masterVolumeSlider, view.masterVolumeLabelPro, view.masterVolumeTalkingVector, view.masterVolumeMuteVector, view.masterVolumeIconConGroup,
            Settings.GetMasterMusicVolume(), Settings.PreviewMasterMusicVolume, Save(Settings.ApplyMasterMusicVolume));
        _ = new VolumeRow(view.bgmVolumeSlider, view.bgmVolumeLabelPro, view.bgmVolumeTalkingVector, view.bgmVolumeMuteVector, view.bgmVolumeIconConGroup,
            Settings.GetBGMVolume(), Settings.PreviewBGMVolume, Save(Settings.ApplyBGMVolume));
        _ = new VolumeRow(view.soundVolumeSlider, view.soundVolumeLabelPro, view.soundVolumeTalkingVector, view.soundVolumeMuteVector, view.soundVolumeIconConGroup,
            Settings.GetSoundEffectVolume(), Settings.PreviewSoundEffectVolume, Save(Settings.ApplySoundEffectVolume));
        _ = new VolumeRow(view.voiceChatVolumeSlider, view.voiceChatVolumeLabelPro, view.voiceChatVolumeTalkingVector, view.voiceChatVolumeMuteVector, view.voiceChatVolumeIconConGroup,
            Settings.GetVoiceChatVolume(), Settings.PreviewVoiceChatVolume, Save(Settings.ApplyVoiceChatVolume));
        _ = new VolumeRow(view.radioVolumeSlider, view.radioVolumeLabelPro, view.radioVolumeTalkingVector, view.radioVolumeMuteVector, view.radioVolumeIconConGroup,
            Settings.GetRadioVolume(), Settings.PreviewRadioVolume, Save(Settings.ApplyRadioVolume));
        return Task.CompletedTask;
    }

    static void Fill(MDropdown dropdown, SettingType type, int chosen, Action<int> onChange)
    {
        // Without a configured row the dropdown gets no options here, but its listener is still
        // attached.
        if (UserSettingConfig.AudioConfig.TryGetValue(type, out var row))
            dropdown.SetOptionList(row.options, chosen);
        // Attached after the list is set, so that filling it cannot count as a choice by the
        // player.
        dropdown.onChange += index =>
        {
            onChange(index);
            UserSettingManager.Save();
        };
    }

    /// <summary>
    /// Runs nothing yet, but returns an action for later. That action applies first, because saving
    /// before it would come too early for the new value.
    /// </summary>
    static Action Save(Action apply) => () =>
    {
        apply();
        UserSettingManager.Save();
    };
}
