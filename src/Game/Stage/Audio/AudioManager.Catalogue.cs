using Veyra.Config;
using Gender = Veyra.Config.ConfigEnum.Gender;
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

    /// <summary>Name of the sample that was played last.</summary>
    static string? voiceSample;

    /// <summary>The player's own voice; null before a role is chosen.</summary>
    internal static string? PlayerVoice { get; private set; }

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

    /// <summary>Sets the voice with which the player groans, cries and coughs.</summary>
    public static void SetPlayerVoice(Gender gender, VoiceAge voiceAge, int voiceTone) =>
        PlayerVoice = GetVoiceSuffix(gender, voiceAge, voiceTone);

    /// <summary>Plays a sample of a voice and stops the previous one.</summary>
    public static void PlayVoiceSample(Gender gender, VoiceAge voiceAge, int voiceTone)
    {
        Stop2DAudio(voiceSample);
        voiceSample = $"{RowOf(ConfigLoader.AudioUIMap)?.uI_PlayerCreation_VoiceSample}_{GetVoiceSuffix(gender, voiceAge, voiceTone)}";
        Play2DAudio(voiceSample);
    }

    /// <summary>
    /// Returns the name of a voice, with which the names of its sounds end. The tone is between 0 and 100, and a row of the table
    /// AudioPlayerAi.
    /// </summary>
    public static string GetVoiceSuffix(Gender gender, VoiceAge voiceAge, int voiceTone)
    {
        var row = ConfigLoader.AudioPlayerAiMap[voiceTone];
        return (gender == Gender.Male, voiceAge) switch
        {
            (true, VoiceAge.Young) => row.male_Young,
            (true, VoiceAge.Middle) => row.male_Middle,
            (true, VoiceAge.Old) => row.male_Old,
            (false, VoiceAge.Young) => row.female_Young,
            (false, VoiceAge.Middle) => row.female_Middle,
            (false, VoiceAge.Old) => row.female_Old,
            _ => throw new ArgumentOutOfRangeException(nameof(voiceAge), voiceAge, null),
        };
    }

    /// <summary>Sets the voice of a person, whose pitch factor differs from 1 by some semitones.</summary>
    internal static void SetVoice(bool isMale, float pitch, SceneObject person)
    {
        SetSwitch("Voice", isMale ? "Man" : "Woman", person);
        SetRtpcValue(Speech.Pitch, pitch, person);
    }

    /// <summary>Plays the sound of picking up an item. Items without a sound of their own have that of row 0.</summary>
    public static void PlayItemPickUpSound(int itemId)
    {
        var items = ConfigLoader.AudioItemMap;
        Play2DAudio(items.GetValueOrDefault(itemId) is { pickupSound.Length: > 0 } own ? own.pickupSound : RowOf(items, 0)?.pickupSound);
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
