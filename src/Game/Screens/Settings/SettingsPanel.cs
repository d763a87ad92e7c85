/*
 * Runs the settings screen. OnOpen makes one tab for each entry of the options table, and OnShow
 * picks the graphics page. Choosing a tab clears the page before it and has a new helper build its
 * widgets into the shared scroll view. Input mode, cursor and back button are held from OnOpen to
 * OnClose, the key and event subscriptions from OnShow to OnHide.
 */
using Engine;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// The settings: tabs at the left, the chosen page beside them.
public sealed class SettingsPanel : UIPanel
{
    public enum Option { Graphic, Audio, Control, UI }

    /// <summary>
    /// In the order of Option, whose number is the index here. Functions, not objects, so that each
    /// choice of a tab makes a new page.
    /// </summary>
    static readonly (string Name, Func<BaseSettingCreate> MakePage)[] options =
    [
        ("#图像", static () => new SettingGraphicsCreateHelper()),
        ("#音效", static () => new SettingAuidoCreateHelper()),
        ("#控制", static () => new SettingControlCreateHelper()),
        ("#界面", static () => new SettingUICreateHelper()),
    ];

    readonly List<SettingsNavWidget> _navWidgets = [];
    BaseSettingCreate? _settingCreateHelper;

    public override PanelEnum Name => PanelEnum.Settings;

    public override Type ViewType => typeof(SettingsView);

    SettingsView View => (SettingsView)_baseView!;

    public void OnOptionSelected(Option option)
    {
        for (var i = 0; i < _navWidgets.Count; i++)
            _navWidgets[i].SetSelected(i == (int)option);
        // The old page has to go first, since both use the same scroll view and the field holds
        // only one helper.
        CloseAllSettingPanels();
        _settingCreateHelper = options[(int)option].MakePage();
        _settingCreateHelper.CreateSettingAsync(View.settingScrollView).Forget();
    }

    protected override async Task OnOpen()
    {
        InputManager.EnterMode<SettingMode>();
        CursorManager.ShowCursor();
        MuiUtil.ShowBackButton("#设置", GoBack);
        for (var i = 0; i < options.Length; i++)
        {
            if (await UIManager.CreateWidget<SettingsNavWidget>() is not { } tab)
                continue;
            // A copy for each round: the handlers would all share i, which is 4 once the loop is
            // over.
            var option = (Option)i;
            tab.Init(options[i].Name, () => OnOptionSelected(option));
            View.navGroup.Add(tab.RootElement!);
            _navWidgets.Add(tab);
        }
    }

    protected override Task OnShow()
    {
        OnOptionSelected(Option.Graphic);
        InputManager.InputEvent.Subscribe(InputEventId.SettingOnKeyBack, GoBack);
        EventManager.Subscribe(EventId.PressCommonBackButton, GoBack);
        MuiUtil.ShowGuideTip(new KeyGuide(KeyGuideType.Letter, "#返回", ["Esc"]));
        return Task.CompletedTask;
    }

    protected override Task OnHide()
    {
        InputManager.InputEvent.Unsubscribe(InputEventId.SettingOnKeyBack, GoBack);
        EventManager.Unsubscribe(EventId.PressCommonBackButton, GoBack);
        MuiUtil.ClearGuideTip();
        return Task.CompletedTask;
    }

    protected override void OnClose()
    {
        InputManager.ExitMode<SettingMode>();
        CursorManager.HideCursor();
        MuiUtil.HideBackButton();
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(_navWidgets);
        CloseAllSettingPanels();
    }

    /// <summary>
    /// A back press first closes an open dropdown and is used up by that; only when none was open
    /// does the panel close.
    /// </summary>
    static void GoBack()
    {
        if (!MDropdown.CloseOpen())
            UIManager.Close(PanelEnum.Settings).Forget();
    }

    /// <summary>
    /// Does nothing when no page is there, so it serves both the first choice of a tab and the
    /// final clearing.
    /// </summary>
    void CloseAllSettingPanels()
    {
        _settingCreateHelper?.ClearSetting();
        _settingCreateHelper = null;
    }
}
