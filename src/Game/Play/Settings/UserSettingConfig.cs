using Veyra.Config;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

/// What can be set, by kind, from the designers' tables.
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

    /// Each is -1 for a kind that its table lacks.
    public static int GetGraphicsSettingDefaultValue(SettingType type) =>
        GraphicsConfig.TryGetValue(type, out var row) ? row.defaultValue : -1;

    public static int GetAudioSettingDefaultValue(SettingType type) => AudioConfig.TryGetValue(type, out var row) ? row.defaultValue : -1;

    public static int GetGameSettingDefaultValue(SettingType type) => GameConfig.TryGetValue(type, out var row) ? row.defaultValue : -1;

    public static int GetControlSettingDefaultValue(SettingType type) =>
        ControlConfig.TryGetValue(type, out var row) ? row.defaultValue : -1;
}
