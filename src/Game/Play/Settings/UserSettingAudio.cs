/*
 * Holds the audio values that are stored as JSON, and creates the defaults from the designers'
 * table. As a record it is compared by value, which IsDirty relies on.
 */
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

/// <summary>The stored audio settings. Volumes are in percent.</summary>
public sealed record UserSettingAudio
{
    public VoiceInputMode voiceInputMode;
    public VoiceChatChannel voiceChatChannel;
    /// <summary>
    /// These must stay fields: the serializer is told to include fields, and
    /// UserAudioSettingControl passes the volumes by reference, which properties don't allow.
    /// </summary>
    public int masterVolume, bgmVolume, soundEffectVolume, voiceChatVolume, radioVolume;

    public static UserSettingAudio Default() => new()
    {
        voiceInputMode = (VoiceInputMode)Value(SettingType.VoiceInputMode),
        voiceChatChannel = (VoiceChatChannel)Value(SettingType.VoiceChatChannel),
        masterVolume = Value(SettingType.MasterVol),
        bgmVolume = Value(SettingType.BGMVol),
        soundEffectVolume = Value(SettingType.SoundEffectVol),
        voiceChatVolume = Value(SettingType.VoiceChatVol),
        radioVolume = Value(SettingType.RadioVol),
    };

    static int Value(SettingType type) => UserSettingConfig.GetAudioSettingDefaultValue(type);
}
