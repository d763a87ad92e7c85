/*
 * Lets the player try out volumes and voice chat options before they are kept. A preview method
 * writes the value to newSetting and passes it on to the audio or voice chat manager; an apply
 * method copies it to setting, the object that UserSettingManager stores. The getters read
 * newSetting, so they return previewed values. AllocateSetting has to run first, because both
 * copies are null until then.
 */
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

public sealed class UserAudioSettingControl : UserSettingPart<UserSettingAudio>
{
    public int GetMasterMusicVolume() => newSetting.masterVolume;

    public int GetBGMVolume() => newSetting.bgmVolume;

    public int GetSoundEffectVolume() => newSetting.soundEffectVolume;

    public int GetRadioVolume() => newSetting.radioVolume;

    public int GetVoiceChatVolume() => newSetting.voiceChatVolume;

    public VoiceInputMode GetVoiceInputMode() => newSetting.voiceInputMode;

    public VoiceChatChannel GetVoiceChatChannel() => newSetting.voiceChatChannel;

    public void PreviewVoiceInputMode(VoiceInputMode mode)
    {
        // The choice is kept even when there is no voice chat manager, so that it can still be
        // applied and stored.
        newSetting.voiceInputMode = mode;
        if (VoiceChatManager.IsInstanced)
            VoiceChatManager.SetVoiceInputMode(mode);
    }

    public void PreviewVoiceChatChannel(VoiceChatChannel channel)
    {
        newSetting.voiceChatChannel = channel;
        if (VoiceChatManager.IsInstanced)
            VoiceChatManager.SetVoiceChatChannel(channel);
    }

    public void PreviewVoiceChatVolume(int volume) => Preview(VolumeType.VoiceChat, ref newSetting.voiceChatVolume, volume);

    public void PreviewMasterMusicVolume(int volume) => Preview(VolumeType.Global, ref newSetting.masterVolume, volume);

    public void PreviewBGMVolume(int volume) => Preview(VolumeType.Background, ref newSetting.bgmVolume, volume);

    public void PreviewSoundEffectVolume(int volume) => Preview(VolumeType.SoundEffect, ref newSetting.soundEffectVolume, volume);

    public void PreviewRadioVolume(int volume) => Preview(VolumeType.Radio, ref newSetting.radioVolume, volume);

    public void ApplyMasterMusicVolume() => setting.masterVolume = newSetting.masterVolume;

    public void ApplyBGMVolume() => setting.bgmVolume = newSetting.bgmVolume;

    public void ApplySoundEffectVolume() => setting.soundEffectVolume = newSetting.soundEffectVolume;

    public void ApplyRadioVolume() => setting.radioVolume = newSetting.radioVolume;

    public void ApplyVoiceInputMode() => setting.voiceInputMode = newSetting.voiceInputMode;

    public void ApplyVoiceChatChannel() => setting.voiceChatChannel = newSetting.voiceChatChannel;

    public void ApplyVoiceChatVolume() => setting.voiceChatVolume = newSetting.voiceChatVolume;

    /// <summary>
    /// Copies values in memory only. The sound has already followed each preview, and
    /// UserSettingManager writes the result to the device.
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

    /// <summary>
    /// Sets the volumes directly, because Preview would skip them: after loading, each value equals
    /// the kept one. Needs the settings from AllocateSetting.
    /// </summary>
    public void ApplyWhenLoad()
    {
        AudioManager.SetVolume(VolumeType.Global, newSetting.masterVolume);
        AudioManager.SetVolume(VolumeType.Background, newSetting.bgmVolume);
        AudioManager.SetVolume(VolumeType.SoundEffect, newSetting.soundEffectVolume);
        AudioManager.SetVolume(VolumeType.Radio, newSetting.radioVolume);
        AudioManager.SetVolume(VolumeType.VoiceChat, newSetting.voiceChatVolume);
    }

    /// <summary>
    /// Makes a new record with the same values, so that previews leave the stored object alone.
    /// </summary>
    protected override UserSettingAudio Copy(UserSettingAudio part) => part with { };

    /// <summary>
    /// Takes the field by reference, so that one method serves all volumes. If 80 is kept, a call
    /// with 80 returns at once, while a call with 60 changes the sound and then keeps 60.
    /// </summary>
    static void Preview(VolumeType type, ref int kept, int volume)
    {
        if (kept == volume)
            return;
        AudioManager.SetVolume(type, volume);
        kept = volume;
    }
}
