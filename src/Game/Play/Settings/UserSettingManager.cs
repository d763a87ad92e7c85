using System.Text.Json;
using Engine.Sound.Mixing;
using Veyra.Config;

namespace Veyra.Play.Settings;

/// <summary>Loads, applies and stores the player's settings.</summary>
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

    /// <summary>Applies and stores all settings that are being previewed.</summary>
    public static void Apply()
    {
        GraphicsControl.Apply();
        AudioControl.Apply();
        GameControl.Apply();
        ControlControl.Apply();
        Save();
    }

    /// <summary>
    /// Reads the stored volume of the music as a factor, for music that plays before the settings are loaded. Thread-safe.
    /// </summary>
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
        Listen(PlayerEvents.PlayerSpawned, static () => GameControl.Enter().Forget());
    }

    /// <summary>Stores the settings, unless the start failed before they were loaded.</summary>
    protected override void OnShutdown()
    {
        if (setting != null)
            SaveSetting();
    }

    /// <summary>
    /// Loads the stored settings, or creates the default ones. JSON is read and written on another thread, because its first use is slow.
    /// </summary>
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

    /// <summary>Returns null if the text can't be parsed: damaged settings must not keep the game from starting.</summary>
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
            MLog.Warning?.Log(LogModule.Setting + "The stored settings can't be read, so the defaults are used: " + exception.Message);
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
