/*
 * Builds the rows for the language, the city's announcements and pacifist mode, each starting from
 * the state in force. The options' order decides what an index means: announcements list "on"
 * first, so index 0 turns them on, while pacifist mode lists "off" first.
 */
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

public sealed class SettingUICreateHelper : BaseSettingCreate
{
    /// <summary>Names of the languages, each in its own language, in the order of <see cref="EGameLanguage"/>, which starts at 1.</summary>
    internal static readonly string[] Languages = ["English", "简体中文", "繁體中文"];

    /// <summary>
    /// Set when the row is made, so that the change handler can pass its dropdown on.
    /// </summary>
    SettingsDropWidget? peace;

    private protected override IEnumerable<(string, IEnumerable<Func<Task<UIWidget?>>>)> Sections =>
    [
        ("#界面",
        [
            Choice("#语言", Languages, Chosen, OnLanguageChange),
            Choice("#大世界动态信息提示", ["#开启", "#关闭"], AnnouncementManager.IsOpen ? 0 : 1,
                static index => AnnouncementManager.IsOpen = index == 0),
        ]),
        ("#游戏",
        [
            Choice("#和平模式", ["#关闭", "#开启"], (int)UserSettingManager.GameControl.GetPacifistMode(),
                index => SettingGamePanel.OnPacifistModeChange(peace!.View.sectionDropdown, (UserSettingBool)index).Forget(),
                row => peace = row),
        ]),
    ];

    /// <summary>
    /// Index in Languages of the current language: enum value 2 gives index 1. OnLanguageChange
    /// adds the 1 back.
    /// </summary>
    internal static int Chosen => (int)LocalizationManager.CurLanguage - 1;

    internal static void OnLanguageChange(int index)
    {
        PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.Language, index + 1);
        LocalizationManager.SetGameLanguage((EGameLanguage)(index + 1));
    }
}
