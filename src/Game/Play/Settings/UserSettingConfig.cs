using Veyra.Config;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

/// <summary>Options and default values of the settings, from the designers' tables.</summary>
public static class UserSettingConfig
{
    public static Dictionary<SettingType, Config.UserSettingGraphics> GraphicsConfig =>
        field ??= ConfigLoader.UserSettingGraphicsMap.Values.ToDictionary(static row => row.settingType);

    public static Dictionary<SettingType, Config.UserSettingAudio> AudioConfig =>
        field ??= ConfigLoader.UserSettingAudioMap.Values.ToDictionary(static row => row.settingType);

    public static Dictionary<SettingType, Config.UserSettingGame> GameConfig =>
        field ??= ConfigLoader.UserSettingGameMap.Values.ToDictionary(static row => row.settingType);

    public static Dictionary<SettingType, Config.UserSettingControl> ControlConfig =>
        field ??= ConfigLoader.UserSettingControlMap.Values.ToDictionary(static row => row.settingType);

    /// <summary>Returns the default value of a graphics setting, or -1 if the table lacks it.</summary>
    public static int GetGraphicsSettingDefaultValue(SettingType type) =>
        GraphicsConfig.TryGetValue(type, out var row) ? row.defaultValue : -1;

    /// <summary>Returns the default value of an audio setting, or -1 if the table lacks it.</summary>
    public static int GetAudioSettingDefaultValue(SettingType type) => AudioConfig.TryGetValue(type, out var row) ? row.defaultValue : -1;

    /// <summary>Returns the default value of a game setting, or -1 if the table lacks it.</summary>
    public static int GetGameSettingDefaultValue(SettingType type) => GameConfig.TryGetValue(type, out var row) ? row.defaultValue : -1;

    /// <summary>Returns the default value of a control setting, or -1 if the table lacks it.</summary>
    public static int GetControlSettingDefaultValue(SettingType type) =>
        ControlConfig.TryGetValue(type, out var row) ? row.defaultValue : -1;
}
