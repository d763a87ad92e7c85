using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace Veyra.Stage.Audio;

/// What takes more than a line of Catalogue.sounds.
public sealed partial class AudioManager
{
    /// The row of the sounds that people make.
    public const int People = 1;

    /// Metres within which an explosion rings in the ears, much and a little.
    const float NearExplosion = 5, FarExplosion = 10;

    static string voiceSample = "";

    public static void PlayThrowableExplosionSound(int weaponId, Vector3 place)
    {
        if (RowOf(ConfigLoader.AudioWeaponThrowMap, weaponId) is not { } row)
            return;
        PlayIfNamed(row.throwable_ExplosionSound, place);
        var distance = Vector3.Distance(Engine.Sound.Sounds.ListenerPosition, place);
        if (distance <= FarExplosion)
            Play2DAudio(distance <= NearExplosion ? row.throwable_Tingle_L : row.throwable_Tingle_S);
    }

    public static void PlayHitWindowSound(int weaponId, Vector3 place)
    {
        PlayIfNamed(RowOf(ConfigLoader.AudioWeaponMap, weaponId)?.hitWindowSound, place);
        PlayIfNamed("vehicle_glass_break", place);
    }

    public static void PlayHitDefaultSound(int weaponId, AudioMaterialType material, Vector3 place) =>
        PlayHitSound(RowOf(ConfigLoader.AudioWeaponMap, weaponId)?.hitDefaultound, material, place);

    /// As it sounds on this ground.
    public static void PlayHitSound(string? eventName, AudioMaterialType material, Vector3 place)
    {
        if (IsInstanced && !string.IsNullOrEmpty(eventName))
            HitSpot.Play(eventName, material, place);
    }

    public static void PlayBuildItemSound(string audioName, Vector3 position) => Play3DAudioAtPos(audioName, position);

    public static void PlayRemoveItemSound(string audioName, Vector3 position) => Play3DAudioAtPos(audioName, position);

    public static void SetHairpinSoundAccel(float accelSpeed) => SetRtpcValue(System?.rTPC_Hairpin, accelSpeed);

    /// Of the voices that a player can have; empty when there is no such tone.
    public static string GetVoiceSuffix(bool isMale, VoiceAge voiceAge, int voiceTone) =>
        RowOf(ConfigLoader.AudioPlayerAiMap, voiceTone) is not { } tone ? "" : (isMale, voiceAge) switch
        {
            (true, VoiceAge.Young) => tone.male_Young,
            (true, VoiceAge.Middle) => tone.male_Middle,
            (true, _) => tone.male_Old,
            (false, VoiceAge.Young) => tone.female_Young,
            (false, VoiceAge.Middle) => tone.female_Middle,
            _ => tone.female_Old,
        };

    /// One after the other: the last sample ends.
    public static void PlayVoiceSample(bool isMale, VoiceAge voiceAge, int voiceTone)
    {
        Stop2DAudio(voiceSample);
        var name = RowOf(ConfigLoader.AudioUIMap)?.uI_PlayerCreation_VoiceSample;
        voiceSample = string.IsNullOrEmpty(name) ? "" : $"{name}_{GetVoiceSuffix(isMale, voiceAge, voiceTone)}";
        Play2DAudio(voiceSample);
    }

    /// What the table leaves empty is silent.
    static void PlayIfNamed(string? name, SceneObject emitter)
    {
        if (!string.IsNullOrEmpty(name))
            Play3DAudioAt(name, emitter);
    }

    static void PlayIfNamed(string? name, Vector3 place)
    {
        if (!string.IsNullOrEmpty(name))
            Play3DAudioAtPos(name, place);
    }
}
