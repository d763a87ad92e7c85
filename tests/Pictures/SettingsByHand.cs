/*
 * Drives the open settings panel with pointer, wheel and text events and checks what each of them
 * changes. A single test walks through the pages of sound, controls and interface, so each step
 * starts from the state that the step before it left. Page and Tab search the tree again at each
 * use, because a change of page or language can replace what they found.
 */
using Engine.Interface;
using SDL;
using Xunit;

namespace PicturesTests;

public sealed class SettingsByHand : ByHand
{
    [Fact]
    public void Each_changed_setting_takes_effect_and_is_saved()
    {
        WaitFor(UIManager.Open<SettingsPanel>());

        Click(Tab("Sound"));
        var slider = Wait(() => Page.Find<MSlider>());
        // At 100, the right half of the handle is outside the slider.
        var handle = Center(slider.Find("handle")!) + new Vector2(4, 0);
        Press(handle);
        Move(handle with { X = handle.X - 60 });
        var heard = AudioManager.GetVolume(VolumeType.Global);
        Assert.InRange(heard, 60, 99);
        // During the drag the volume already follows the handle, but the saved text still holds
        // 100; it is written on release.
        Assert.Contains("\"masterVolume\":100", Preferences.GetString("UserSetting"));
        Release(handle with { X = handle.X - 60 });
        Assert.Contains($"\"masterVolume\":{heard:0}", Preferences.GetString("UserSetting"));

        Click(Tab("Controls"));
        Wait(() => Page.Find("btn-keySwitch"));
        Step(10);
        Wheel(Center(Page), -3);
        Assert.True(((ScrollView)Page).Offset.Y > 100);

        Click(Tab("Interface"));
        var languages = Wait(() => Page.Find<MDropdown>());
        Step(2);
        Click(languages);
        Step(2);
        // The menu counts from 0 and the enum's values are one higher.
        Click(languages.Menu.ContentContainer.Children[(int)EGameLanguage.TraditionalChinese - 1]);
        // Wait goes on as long as it gets null, so "this" only stands for "done".
        Wait(() => LocalizationManager.CurLanguage == EGameLanguage.TraditionalChinese && Tab("聲音") != null ? this : null);
        Assert.Equal("繁體中文", languages.Find<MLabelPro>()!.value);

        var field = new MTextField();
        Page.Find(ScrollView.ContentName)!.Add(field);
        Step(2);
        Click(field);
        Type(SDL_EventType.SDL_EVENT_TEXT_EDITING, "ni hao");
        // Text that is still being composed must not reach the value; only the input events below
        // add to it.
        Assert.Equal("", field.Value);
        Type(SDL_EventType.SDL_EVENT_TEXT_EDITING, "");
        Type(SDL_EventType.SDL_EVENT_TEXT_INPUT, "你好，");
        Type(SDL_EventType.SDL_EVENT_TEXT_INPUT, "城市");
        Assert.Equal("你好，城市", field.Value);

        Click(UIManager.RootView.Find("btn-back")!);
        Wait(() => UIManager.TryGetPanel<SettingsPanel>(PanelEnum.Settings, out _) ? null : this);
        Assert.Null(UIManager.RootView.Find("canvas-settings"));
    }

    static Element Page => UIManager.RootView.Find("list-setting")!;

    static Element Tab(string word) => UIManager.RootView.Find("gp-nav")!.Walk().OfType<MLabel>()
        .FirstOrDefault(label => label.Text.Contains(word))!;
}
