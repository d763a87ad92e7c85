using Engine.Sound.Mixing;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace Veyra.Stage.Audio;

/// All sound of the game. Features name what happens; sound banks say how it is heard. Before it is there, nothing sounds.
public sealed partial class AudioManager : BaseManager<AudioManager>
{
    const string ConfigPath = "Config/AudioConfig/";

    /// Seconds in which what is stopped dies away.
    const float UsualFade = 0.2f;

    readonly Dictionary<string, SoundBank> banks = new(StringComparer.OrdinalIgnoreCase);

    /// Events can be posted.
    public static bool IsReady { get; private set; }

    /// What tables lack, each told of once.
    static readonly HashSet<(Type, int)> lackingRows = [];

    static AudioSystem? System => RowOf(ConfigLoader.AudioSystemMap);

    /// Counted: who loads a bank twice has to unload it twice. False when there is no such bank.
    public static async Task<bool> LoadBankAsync(string bankName)
    {
        if (p_instance is not { } manager)
            return false;
        if (!manager.banks.TryGetValue(bankName, out var bank))
        {
            bank = await LoaderManager.LoadAssetAsync<SoundBank>($"{ConfigPath}{bankName}.asset");
            if (bank == null)
            {
                MLog.Error?.Log(LogModule.Audio + "[AudioManager] there is no sound bank " + bankName);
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

    /// In percent.
    public static float GetVolume(VolumeType type) => Mixer.GetParameter(VolumeName(type));

    public static void SetVolume(VolumeType type, float volume) => Mixer.SetParameter(VolumeName(type), volume);

    /// On one thing, or for all.
    public static void SetRtpcValue(string? paramName, float value, SceneObject? emitter = null)
    {
        if (!string.IsNullOrEmpty(paramName))
            Mixer.SetParameter(paramName, value, emitter);
    }

    /// -1 without a name.
    public static float GetRtpcValue(string? paramName, SceneObject? emitter = null) =>
        string.IsNullOrEmpty(paramName) ? -1 : Mixer.GetParameter(paramName, emitter);

    public static void SetState(string stateGroupName, string stateName) => Mixer.SetState(stateGroupName, stateName);

    public static void SetSwitch(string switchGroupName, string switchName, SceneObject emitter) =>
        Mixer.SetSwitch(switchGroupName, switchName, emitter);

    /// What sounds on the thing sounds as on this ground.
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

    /// Most tables have a single row. Without it all that it names is silent.
    internal static T? RowOf<T>(Dictionary<int, T> table, int id = 1) where T : class
    {
        if (table.TryGetValue(id, out var row))
            return row;
        if (lackingRows.Add((typeof(T), id)))
            MLog.Error?.Log(LogModule.Audio + $"The table {typeof(T).Name} has no row {id}: what it names stays silent");
        return null;
    }

    /// The text holds group and state, as "Health-Low".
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
