/*
 * Runs the settings window. OnOpen builds the tabs once, and OnShow selects the graphics page.
 * Clicks on tabs and the left and right inputs meet in OnOptionSelected, which marks the tab,
 * clears the old page and starts building the new one, so the panel holds one page helper at a
 * time.
 */
namespace Veyra.Play.Settings;

/// <summary>The settings: tabs at the left and the selected page beside them.</summary>
public sealed class SettingsPanel : UIPanel<SettingsView>
{
    public enum Option { Graphic, Audio, Control, UI }

    /// <summary>
    /// Indexed by Option, so the entries must keep the enum's order. Each is a factory, so
    /// selecting a tab makes a new page that reads the current values.
    /// </summary>
    static readonly (string Name, Func<BaseSettingCreate> MakePage)[] options =
    [
        ("#图像", static () => new SettingGraphicsCreateHelper()),
        ("#音效", static () => new SettingAudioCreateHelper()),
        ("#控制", static () => new SettingControlCreateHelper()),
        ("#界面", static () => new SettingUICreateHelper()),
    ];

    readonly List<SettingsNavWidget> navWidgets = [];
    BaseSettingCreate? settingCreateHelper;
    Option shown;

    /// <summary>Closes an open dropdown list or, if there is none, the settings.</summary>
    public override bool GoBack() => MDropdown.CloseOpen() || base.GoBack();

    public void OnOptionSelected(Option option)
    {
        shown = option;
        for (var i = 0; i < navWidgets.Count; i++)
            navWidgets[i].SetSelected(i == (int)option);
        // Must come before the assignment below, which replaces the panel's only reference to the
        // old page.
        CloseAllSettingPanels();
        settingCreateHelper = options[(int)option].MakePage();
        settingCreateHelper.CreateSettingAsync(View.settingScrollView).Forget();
    }

    protected override async Task OnOpen()
    {
        TakeInput<SettingMode>();
        MuiUtil.ShowBackButton("#设置", OnBackButton);
        for (var i = 0; i < options.Length; i++)
        {
            if (await UIManager.CreateWidget<SettingsNavWidget>() is not { } tab)
                continue;
            // A copy for each pass: a lambda that captured i itself would see its final value,
            // options.Length, when clicked.
            var option = (Option)i;
            tab.Init(options[i].Name, () => OnOptionSelected(option));
            View.navGroup.Add(tab.RootElement!);
            navWidgets.Add(tab);
        }
    }

    protected override Task OnShow()
    {
        OnOptionSelected(Option.Graphic);
        Listen(TipEvents.PressCommonBackButton, OnBackButton);
        ListenInput(InputEventId.SettingOnSwitchLeft, () => Step(-1));
        ListenInput(InputEventId.SettingOnSwitchRight, () => Step(1));
        MuiUtil.ShowGuideTip(new KeyGuide(KeyGuideType.Letter, "#返回", [KeyCaps.Back]));
        return Task.CompletedTask;
    }

    protected override Task OnHide()
    {
        MuiUtil.ClearGuideTip();
        return Task.CompletedTask;
    }

    /// <summary>
    /// Undoes ShowBackButton from OnOpen, whereas the guide tip follows OnShow and OnHide.
    /// </summary>
    protected override void OnClose() => MuiUtil.HideBackButton();

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(navWidgets);
        CloseAllSettingPanels();
    }

    void OnBackButton() => GoBack();

    /// <summary>
    /// Wraps around at both ends. Adding the length avoids a negative remainder: with four tabs,
    /// left from 0 gives (0 - 1 + 4) % 4 = 3, and right from 3 gives 4 % 4 = 0.
    /// </summary>
    void Step(int way) => OnOptionSelected((Option)(((int)shown + way + options.Length) % options.Length));

    void CloseAllSettingPanels()
    {
        settingCreateHelper?.ClearSetting();
        settingCreateHelper = null;
    }
}
