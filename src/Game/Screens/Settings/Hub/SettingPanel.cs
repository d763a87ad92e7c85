/*
 * Runs the settings window, in which each category button opens a page that is a panel of its own.
 * `OnOpen` takes the input mode and the cursor and `OnClose` gives them back, while `OnShow` and
 * `OnHide` attach and detach the two ways of going back. `Open` swaps the pages, and `_option`
 * remembers the chosen one, so that `CloseCurrentSettingUI` knows what to close.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// The settings as things in the world open them: a row of categories, and one page beside it.
public sealed class SettingPanel : UIPanel
{
    public enum Option { None, Game, Graphic, Audio, Control }

    /// <summary>
    /// Indexed by `Option`, so both must keep the same order: `Option.Audio` is 3 and gives
    /// `PanelEnum.SettingAudio`. `None` only fills place 0.
    /// </summary>
    static readonly PanelEnum[] pages = [PanelEnum.None, PanelEnum.SettingGame, PanelEnum.SettingGraphic, PanelEnum.SettingAudio, PanelEnum.SettingControl];

    Option _option;

    public override PanelEnum Name => PanelEnum.Setting;

    public override Type ViewType => typeof(SettingView);

    SettingView View => (SettingView)_baseView!;

    protected override Task OnOpen()
    {
        InputManager.EnterMode<SettingMode>();
        CursorManager.ShowCursor();
        if (Define.platformType == EPlatformType.Mobile)
            MuiUtil.ShowCommonBackButton();
        View.gameButton.onClick = () => Open(Option.Game);
        View.graphicButton.onClick = () => Open(Option.Graphic);
        View.audioButton.onClick = () => Open(Option.Audio);
        View.controlButton.onClick = () => Open(Option.Control);
        View.exitButton.onClick = AskToQuit;
        return Task.CompletedTask;
    }

    protected override Task OnShow()
    {
        EventManager.Subscribe(EventId.PressCommonBackButton, GoBack);
        InputManager.InputEvent.Subscribe(InputEventId.SettingOnKeyBack, GoBack);
        MuiUtil.ShowGuideTip(new KeyGuide(KeyGuideType.Letter, "#返回", ["Esc"]));
        Open(Option.Game);
        return Task.CompletedTask;
    }

    protected override Task OnHide()
    {
        EventManager.Unsubscribe(EventId.PressCommonBackButton, GoBack);
        InputManager.InputEvent.Unsubscribe(InputEventId.SettingOnKeyBack, GoBack);
        MuiUtil.ClearGuideTip();
        return Task.CompletedTask;
    }

    protected override void OnClose()
    {
        InputManager.ExitMode<SettingMode>();
        CursorManager.HideCursor();
        if (Define.platformType == EPlatformType.Mobile)
            MuiUtil.HideCommonBackButton();
    }

    /// <summary>
    /// Waits its turn if another popup is up. The first callback quits the game, the second only
    /// takes the popup away.
    /// </summary>
    static void AskToQuit() =>
        PopupManager.Show(new PopupInfoConfirmTitle("Exit Game", "Are you sure to exit?", GameLoop.Current.Quit, PopupManager.Hide));

    void Open(Option option)
    {
        // Pressing the button of the chosen page again would otherwise close and reopen it.
        if (_option == option)
            return;
        ButtonOf(_option)?.SetSelectedClass(false);
        ButtonOf(option)!.SetSelectedClass(true);
        // Must run before `_option` changes, since it closes the page that `_option` names. Going
        // from Game to Audio, `SettingGame` is closed here and `SettingAudio` opened below.
        CloseCurrentSettingUI();
        _option = option;
        // The panel is asked for by name, which is the enum value written as text.
        UIManager.OpenPanel($"{pages[(int)option]}");
    }

    void GoBack()
    {
        // An open dropdown takes the first step back; the settings themselves close only with the
        // next.
        if (MDropdown.CloseOpen())
            return;
        // Closing this panel is asked for separately from its page, so both calls are needed.
        CloseCurrentSettingUI();
        UIManager.Close(PanelEnum.Setting).Forget();
    }

    void CloseCurrentSettingUI()
    {
        if (_option != Option.None)
            UIManager.Close(pages[(int)_option]).Forget();
    }

    /// <summary>
    /// Null for `None`, so that the first `Open` has no earlier button to deselect.
    /// </summary>
    MButton? ButtonOf(Option option) => option switch
    {
        Option.Game => View.gameButton,
        Option.Graphic => View.graphicButton,
        Option.Audio => View.audioButton,
        Option.Control => View.controlButton,
        _ => null,
    };
}
