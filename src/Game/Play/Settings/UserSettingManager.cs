using System.Text.Json;
using Engine.Sound.Mixing;
using Veyra.Config;

namespace Veyra.Play.Settings;

/// <summary>Loads, saves and applies the player's settings.</summary>
public sealed class UserSettingManager : BaseManager<UserSettingManager>
{
    const string Preference = "UserSetting";

    static readonly JsonSerializerOptions format = new() { IncludeFields = true };

    readonly UserGraphicsSettingControl graphicsControl = new();
    readonly UserAudioSettingControl audioControl = new();
    readonly UserGameSettingControl gameControl = new();
    readonly UserControlSettingControl controlControl = new();
    UserSetting setting = null!;
    string latestSettingVersion = "";

    public static string LatestSettingVersion => p_instance!.latestSettingVersion;

    public static UserGraphicsSettingControl GraphicsControl => p_instance!.graphicsControl;

    public static UserAudioSettingControl AudioControl => p_instance!.audioControl;

    public static UserGameSettingControl GameControl => p_instance!.gameControl;

    public static UserControlSettingControl ControlControl => p_instance!.controlControl;

    public static void Save() => p_instance!.SaveSetting();

    /// <summary>Applies and saves all changes that have only been previewed so far.</summary>
    public static void Apply()
    {
        GraphicsControl.Apply();
        AudioControl.Apply();
        GameControl.Apply();
        ControlControl.Apply();
        Save();
    }

    /// <summary>Reads the music volume from 0 to 1, for sounds that play before the settings are loaded. Thread-safe.</summary>
    internal static float ReadMusicVolume() =>
        Read(PlayerPrefsUtil.GetStringValue(Preference, ""))?.audioSetting is { } audio
            ? Mixer.LevelOf(audio.masterVolume) * Mixer.LevelOf(audio.bgmVolume) : 1;

    public void Undo()
    {
        graphicsControl.Undo();
        audioControl.Undo();
        gameControl.Undo();
        controlControl.Undo();
    }

    public bool IsDirty() => graphicsControl.IsDirty() || audioControl.IsDirty() || gameControl.IsDirty() || controlControl.IsDirty();

    protected override async Task OnInit()
    {
        latestSettingVersion = ConfigLoader.UserSettingVersionMap.MaxBy(static row => row.Key).Value?.version ?? "";
        MLog.Info?.Log(LogModule.Setting + "Latest setting version: " + latestSettingVersion);
        await Load();
        Listen(PlayerEvents.PlayerSpawned, GameControl.TellPlayer);
    }

    /// <summary>Saves the settings. They are null if the game ends before they were loaded.</summary>
    protected override void OnShutdown()
    {
        if (setting != null)
            SaveSetting();
    }

    /// <summary>Loads the settings on another thread, because the first use of the JSON serialiser compiles code for each type.</summary>
    async Task Load()
    {
        var text = PlayerPrefsUtil.GetStringValue(Preference, "");
        if (await Task.Run(() => Read(text)) is { } stored && stored.version == latestSettingVersion)
            setting = stored;
        else
        {
            setting = new UserSetting
            {
                graphicsSetting = UserSettingGraphics.Default(graphicsControl.Resolutions),
                controlSetting = UserSettingControl.Default(),
                gameSetting = UserSettingGame.Default(),
                audioSetting = UserSettingAudio.Default(),
            };
            PlayerPrefsUtil.SetStringValue(Preference, await Task.Run(Write));
            Trace.PostEvent("DefaultUserGraphicsSetting", attributes: new Dictionary<string, string>
            {
                ["presetQuality"] = $"{setting.graphicsSetting.presetQuality}", ["deviceModel"] = DeviceInfo.GraphicsCard,
            });
        }
        graphicsControl.AllocateSetting(setting.graphicsSetting);
        controlControl.AllocateSetting(setting.controlSetting);
        gameControl.AllocateSetting(setting.gameSetting);
        audioControl.AllocateSetting(setting.audioSetting);
        graphicsControl.ApplyWhenLoad();
        audioControl.ApplyWhenLoad();
    }

    /// <summary>Parses the saved settings. Returns null if they are damaged, so that the game can still start.</summary>
    static UserSetting? Read(string text)
    {
        if (text == "")
            return null;
        try
        {
            return JsonSerializer.Deserialize<UserSetting>(text, format);
        }
        catch (JsonException exception)
        {
            MLog.Warning?.Log(LogModule.Setting + "The saved settings can't be read and are reset: " + exception.Message);
            return null;
        }
    }

    void SaveSetting() => PlayerPrefsUtil.SetStringValue(Preference, Write());

    string Write()
    {
        setting.version = latestSettingVersion;
        return JsonSerializer.Serialize(setting, format);
    }
}
