/*
 * Keeps the sound settings twice: _newSetting has what is being tried, _setting what holds.
 * Getters read the tried values, Preview methods change them and Apply methods carry them over one
 * by one. Four of the volumes also go to AudioManager during the preview, so they are heard while
 * being chosen; the voice chat values are only noted. After loading, ApplyWhenLoad sends the same
 * four volumes to AudioManager.
 */
using Veyra.Gameplay.Manager;
using static Veyra.Gameplay.Config.ConfigEnum;

namespace Veyra.Gameplay.Modules.UserSettings;

[Engine.StandIn("voice chat")]
public sealed class UserAudioSettingControl : UserSettingPart<UserSettingAudio>
{
    public int GetMasterMusicVolume() => _newSetting.masterVolume;

    public int GetBGMVolume() => _newSetting.bgmVolume;

    public int GetSoundEffectVolume() => _newSetting.soundEffectVolume;

    public int GetRadioVolume() => _newSetting.radioVolume;

    public int GetVoiceChatVolume() => _newSetting.voiceChatVolume;

    public VoiceInputMode GetVoiceInputMode() => _newSetting.voiceInputMode;

    public VoiceChatChannel GetVoiceChatChannel() => _newSetting.voiceChatChannel;

    public void PreviewVoiceInputMode(VoiceInputMode mode) => _newSetting.voiceInputMode = mode;

    public void PreviewVoiceChatChannel(VoiceChatChannel channel) => _newSetting.voiceChatChannel = channel;

    public void PreviewVoiceChatVolume(int volume) => _newSetting.voiceChatVolume = volume;

    public void PreviewMasterMusicVolume(int volume) => Preview(VolumeType.Global, ref _newSetting.masterVolume, volume);

    public void PreviewBGMVolume(int volume) => Preview(VolumeType.Background, ref _newSetting.bgmVolume, volume);

    public void PreviewSoundEffectVolume(int volume) => Preview(VolumeType.SoundEffect, ref _newSetting.soundEffectVolume, volume);

    public void PreviewRadioVolume(int volume) => Preview(VolumeType.Radio, ref _newSetting.radioVolume, volume);

    public void ApplyMasterMusicVolume() => _setting.masterVolume = _newSetting.masterVolume;

    public void ApplyBGMVolume() => _setting.bgmVolume = _newSetting.bgmVolume;

    public void ApplySoundEffectVolume() => _setting.soundEffectVolume = _newSetting.soundEffectVolume;

    public void ApplyRadioVolume() => _setting.radioVolume = _newSetting.radioVolume;

    public void ApplyVoiceInputMode() => _setting.voiceInputMode = _newSetting.voiceInputMode;

    public void ApplyVoiceChatChannel() => _setting.voiceChatChannel = _newSetting.voiceChatChannel;

    public void ApplyVoiceChatVolume() => _setting.voiceChatVolume = _newSetting.voiceChatVolume;

    /// <summary>
    /// Reaches _setting only. UserSettingManager.Apply saves afterwards; who calls this or a single
    /// Apply method directly must save as well. A new value needs its line here, or the common
    /// Apply would pass over it.
    /// </summary>
    public override void Apply()
    {
        ApplyVoiceInputMode();
        ApplyVoiceChatChannel();
        ApplyVoiceChatVolume();
        ApplyMasterMusicVolume();
        ApplyBGMVolume();
        ApplySoundEffectVolume();
        ApplyRadioVolume();
    }

    public void ApplyWhenLoad()
    {
        // Sent directly and not through Preview, which would find each value equal to itself and
        // send nothing.
        AudioManager.SetVolume(VolumeType.Global, _newSetting.masterVolume);
        AudioManager.SetVolume(VolumeType.Background, _newSetting.bgmVolume);
        AudioManager.SetVolume(VolumeType.SoundEffect, _newSetting.soundEffectVolume);
        AudioManager.SetVolume(VolumeType.Radio, _newSetting.radioVolume);
    }

    /// <summary>
    /// An empty "with" makes a second record with the same values, so a change to one doesn't show
    /// in the other.
    /// </summary>
    protected override UserSettingAudio Copy(UserSettingAudio part) => part with { };

    /// <summary>
    /// kept is a field of _newSetting, given by reference so that one method can compare and write
    /// any of the four volumes. An equal value ends it early: going from 40 to 40 doesn't reach
    /// AudioManager.
    /// </summary>
    static void Preview(VolumeType type, ref int kept, int volume)
    {
        if (kept == volume)
            return;
        AudioManager.SetVolume(type, volume);
        kept = volume;
    }
}
