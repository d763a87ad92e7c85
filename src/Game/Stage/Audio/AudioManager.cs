using Engine.Sound.Mixing;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace Veyra.Stage.Audio;

/// <summary>
/// Plays all sounds of the game. Features name an event, and sound banks define how it sounds. Before the sound system is ready, all calls
/// are ignored.
/// </summary>
public sealed partial class AudioManager : BaseManager<AudioManager>
{
    const string ConfigPath = "Config/AudioConfig/";

    /// <summary>Seconds in which a stopped sound fades out.</summary>
    const float UsualFade = 0.2f;

    readonly Dictionary<string, SoundBank> banks = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Whether sounds can be played.</summary>
    public static bool IsReady { get; private set; }

    /// <summary>Table rows that were reported as missing. Each is only logged once.</summary>
    static readonly HashSet<(Type, int)> lackingRows = [];

    static AudioSystem? System => RowOf(ConfigLoader.AudioSystemMap);

    /// <summary>Loads a sound bank. Returns false if it doesn't exist. Each call must be matched by one that unloads the bank.</summary>
    public static async Task<bool> LoadBankAsync(string bankName)
    {
        if (p_instance is not { } manager)
            return false;
        if (!manager.banks.TryGetValue(bankName, out var bank))
        {
            bank = await LoaderManager.LoadAssetAsync<SoundBank>($"{ConfigPath}{bankName}.asset");
            if (bank == null)
            {
                MLog.Error?.Log(LogModule.Audio + "[AudioManager] sound bank not found: " + bankName);
                return false;
            }
            manager.banks[bankName] = bank;
        }
        Mixer.Load(bank);
        return true;
    }

    public static void UnloadBank(string bankName)
    {
        if (p_instance?.banks.GetValueOrDefault(bankName) is { } bank)
            Mixer.Unload(bank);
    }

    /// <summary>Returns the volume of one type of sounds, in percent.</summary>
    public static float GetVolume(VolumeType type) => Mixer.GetParameter(VolumeName(type));

    public static void SetVolume(VolumeType type, float volume) => Mixer.SetParameter(VolumeName(type), volume);

    /// <summary>Sets a parameter for the sounds of one object, or for all sounds if none is given.</summary>
    public static void SetRtpcValue(string? paramName, float value, SceneObject? emitter = null)
    {
        if (!string.IsNullOrEmpty(paramName))
            Mixer.SetParameter(paramName, value, emitter);
    }

    /// <summary>Returns the value of a parameter, or -1 if the name is empty.</summary>
    public static float GetRtpcValue(string? paramName, SceneObject? emitter = null) =>
        string.IsNullOrEmpty(paramName) ? -1 : Mixer.GetParameter(paramName, emitter);

    public static void SetState(string stateGroupName, string stateName) => Mixer.SetState(stateGroupName, stateName);

    public static void SetSwitch(string switchGroupName, string switchName, SceneObject emitter) =>
        Mixer.SetSwitch(switchGroupName, switchName, emitter);

    /// <summary>Makes the object's sounds match the given ground material.</summary>
    public static void SetSwitch(AudioMaterialType material, SceneObject emitter)
    {
        if (RowOf(ConfigLoader.AudioMaterialSwitchMap, (int)material) is { } row)
            Mixer.SetSwitch(row.switchGroupName, row.switchName, emitter);
    }

    protected override async Task OnInit()
    {
        if (await LoaderManager.LoadAssetAsync<AudioConfigData>(ConfigPath + "AudioConfigData.asset") is { } config)
        {
            web = new WebSounds(WebSounds.Handler(), config.webHosts);
            await Task.WhenAll(config.banks.Select(LoadBankAsync));
        }
        Engine.Sound.SoundRooms.Walls = Layers.Mask("SmallBuildings");
        AudioComp.SteppedOn += OnStep;
        IsReady = true;
    }

    protected override void OnShutdown()
    {
        IsReady = false;
        AudioComp.SteppedOn -= OnStep;
        foreach (var bank in banks.Values)
            Mixer.Unload(bank);
    }

    /// <summary>Returns a table row, or null if it is missing. Most tables only have a single row, number 1.</summary>
    internal static T? RowOf<T>(Dictionary<int, T> table, int id = 1) where T : class
    {
        if (table.TryGetValue(id, out var row))
            return row;
        if (lackingRows.Add((typeof(T), id)))
            MLog.Error?.Log(LogModule.Audio + $"The table {typeof(T).Name} has no row {id}, so its sounds aren't played");
        return null;
    }

    /// <summary>Sets a state. The text contains its group and its name, such as "Health-Low".</summary>
    static void SetState(string? state)
    {
        if (state?.Split('-') is [var group, var name])
            Mixer.SetState(group, name);
    }

    static string VolumeName(VolumeType type) => type switch
    {
        VolumeType.SoundEffect => System?.rTPC_Volume_SFX,
        VolumeType.Background => System?.rTPC_Volume_Music,
        VolumeType.Dialog => System?.rTPC_Volume_VO,
        VolumeType.Radio => System?.rTPC_Volume_Radio,
        VolumeType.VoiceChat => "Volume_Talk",
        _ => System?.rTPC_Volume_Main,
    } ?? "";
}
