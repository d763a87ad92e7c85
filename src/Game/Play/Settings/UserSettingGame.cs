/*
 * Holds the language and the peaceful mode, compares them by value to detect changes, and takes
 * their defaults from the designers' table.
 */
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

public sealed record UserSettingGame
{
    public GameLanguage language;
    public UserSettingBool pacifistMode;

    public static UserSettingGame Default() => new()
    {
        language = (GameLanguage)UserSettingConfig.GetGameSettingDefaultValue(SettingType.GameLanguage),
        pacifistMode = (UserSettingBool)UserSettingConfig.GetGameSettingDefaultValue(SettingType.PacifistMode),
    };
}
