/*
 * Builds the interface page from two choices, language and announcements, each reported as the
 * index of the chosen entry.
 */
using Engine;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Localization;

namespace Veyra.Gameplay.Modules.UI;

public sealed class SettingUICreateHelper : BaseSettingCreate
{
    /// In the order of their numbers. A language is written in itself.
    internal static readonly string[] Languages = ["中文 + English", "English", "简体中文", "繁體中文"];

    /// <summary>
    /// The second choice lists "on" first, so IsOpen true starts at index 0, and picking index 1
    /// makes it false.
    /// </summary>
    private protected override IEnumerable<(string, IEnumerable<Func<Task<UIWidget?>>>)> Sections =>
        [("#界面", [Choice("#语言", Languages, (int)LocalizationManager.CurLanguage, OnLanguageChange),
            Choice("#大世界动态信息提示", ["#开启", "#关闭"], AnnouncementManager.IsOpen ? 0 : 1, static index => AnnouncementManager.IsOpen = index == 0)])];

    /// <summary>
    /// The index is used as the EGameLanguage number, so 1 stands for the second entry of
    /// Languages; it is stored, then applied.
    /// </summary>
    internal static void OnLanguageChange(int index)
    {
        PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.Language, index);
        LocalizationManager.SetGameLanguage((EGameLanguage)index);
    }
}
