using Engine.Interface;
using Veyra.Framework.UI;

namespace PicturesTests;

public class SettingsScreen : InterfacePicture
{
    protected override void Build()
    {
        ShowGround();
        var settings = Place("Settings/Settings");
        foreach (var tab in new[] { "画面 Graphics", "声音 Sound", "操作 Controls", "游戏 Game" })
        {
            var nav = Place("Settings/SettingsNavWidget", settings, "gp-nav");
            Find<MLabel>(nav, "txt-nav").Text = tab;
            Find<MButton>(nav, "btn-settingsNav").selected = tab.StartsWith('画');
        }
        var list = Find<MScrollView>(settings, "list-setting");
        foreach (var title in new[] { "显示 Display", "质量 Quality" })
        {
            var section = Place("Settings/SettingsListWidget", settings, ScrollView.ContentName);
            Find<MLabel>(section, "txt-title").Text = title;
            section.Find("gp-performanceWarning")!.Style.Display = title.StartsWith('质') ? Display.Flex : Display.None;
            var slider = Place("Settings/SettingsSilderWidget", section, "gp-settingsList");
            Find<MLabel>(slider, "txt-section").Text = "亮度 Brightness";
            Find<MSlider>(slider, "sld-section").Value = 0.6f;
            Find<MLabelPro>(slider, "txtpro-value").value = "60";
            var drop = Place("Settings/SettingsDropWidget", section, "gp-settingsList");
            Find<MLabel>(drop, "txt-section").Text = "阴影的细节和很长的说明 The detail of shadows, and a rather long explanation of it";
            Find<MDropdown>(drop, "drop-section").SetOptionList(new[] { "低 Low", "中 Medium", "高 High" }, 1);
        }
        list.Space = 24;
    }
}
