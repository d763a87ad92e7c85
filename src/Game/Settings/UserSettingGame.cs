/*
 * Holds the player's language and peaceful mode; Default casts both from the numbers in
 * UserSettingConfig, and two records with equal fields count as equal.
 */
using static Veyra.Gameplay.Config.ConfigEnum;

namespace Veyra.Gameplay.Modules.UserSettings;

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
