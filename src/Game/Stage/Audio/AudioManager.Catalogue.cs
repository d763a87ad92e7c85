using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace Veyra.Stage.Audio;

/// <summary>Sounds that need more code than a line in Catalogue.sounds.</summary>
public sealed partial class AudioManager
{
    /// <summary>ID of the table row with the sounds of people.</summary>
    public const int People = 1;

    /// <summary>Distance in metres within which an explosion makes the listener's ears ring strongly.</summary>
    const float NearExplosion = 5;

    /// <summary>Distance in metres within which an explosion makes the listener's ears ring slightly.</summary>
    const float FarExplosion = 10;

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

    /// <summary>Plays the sound of a hit on the given material.</summary>
    public static void PlayHitSound(string? eventName, AudioMaterialType material, Vector3 place)
    {
        if (IsInstanced && !string.IsNullOrEmpty(eventName))
            HitSpot.Play(eventName, material, place);
    }

    public static void PlayBuildItemSound(string audioName, Vector3 position) => Play3DAudioAtPos(audioName, position);

    public static void PlayRemoveItemSound(string audioName, Vector3 position) => Play3DAudioAtPos(audioName, position);

    public static void SetHairpinSoundAccel(float accelSpeed) => SetRtpcValue(System?.rTPC_Hairpin, accelSpeed);

    /// <summary>Returns the suffix of the sounds for a player's voice, or an empty text if the voice doesn't exist.</summary>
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

    /// <summary>Plays a sample of a voice and stops the previous one.</summary>
    public static void PlayVoiceSample(bool isMale, VoiceAge voiceAge, int voiceTone)
    {
        Stop2DAudio(voiceSample);
        var name = RowOf(ConfigLoader.AudioUIMap)?.uI_PlayerCreation_VoiceSample;
        voiceSample = string.IsNullOrEmpty(name) ? "" : $"{name}_{GetVoiceSuffix(isMale, voiceAge, voiceTone)}";
        Play2DAudio(voiceSample);
    }

    /// <summary>Plays a sound from a table. Empty names are ignored.</summary>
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
