/*
 * Shows one settings page at a time, each a separate panel opened by its name. A category button
 * leads to Open, which moves the highlight, closes the old page and opens the new one. The field
 * option remembers the current page, so that switching and going back know what to close. Showing
 * the panel selects the game page.
 */
using Engine.Interface;

namespace Veyra.Play.Settings;

/// <summary>The settings behind the button at the top of the screen: a row of categories, and a page for the selected one.</summary>
public sealed class SettingPanel : UIPanel<SettingView>
{
    /// <summary>
    /// The values are indexes into pages, so both must keep the same order.
    /// </summary>
    public enum Option { None, Game, Graphic, Audio, Control }

    static readonly PanelEnum[] pages =
        [PanelEnum.None, PanelEnum.SettingGame, PanelEnum.SettingGraphic, PanelEnum.SettingAudio, PanelEnum.SettingControl];

    /// <summary>
    /// The category whose page was opened last, or None before the first one.
    /// </summary>
    Option option;

    /// <summary>Closes an open dropdown list or, if there is none, the settings.</summary>
    public override bool GoBack()
    {
        if (MDropdown.CloseOpen())
            return true;
        // The page is a panel of its own and is closed explicitly, before this one.
        CloseCurrentSettingUI();
        return base.GoBack();
    }

    protected override Task OnOpen()
    {
        TakeInput<SettingMode>();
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
        Listen(TipEvents.PressCommonBackButton, OnBackButton);
        MuiUtil.ShowGuideTip(new KeyGuide(KeyGuideType.Letter, "#返回", [KeyCaps.Back]));
        Open(Option.Game);
        return Task.CompletedTask;
    }

    protected override Task OnHide()
    {
        MuiUtil.ClearGuideTip();
        return Task.CompletedTask;
    }

    protected override void OnClose()
    {
        if (Define.platformType == EPlatformType.Mobile)
            MuiUtil.HideCommonBackButton();
    }

    static void AskToQuit() =>
        PopupManager.Show(new PopupInfoConfirmTitle("Exit Game", "Are you sure to exit?", GameLoop.Current.Quit, PopupManager.Hide));

    void Open(Option option)
    {
        // Clicking the selected category again must not close and reopen its page.
        if (this.option == option)
            return;
        ButtonOf(this.option)?.SetSelectedClass(false);
        // Callers pass only real categories, never None, so there is a button.
        ButtonOf(option)!.SetSelectedClass(true);
        // Must run before the field changes, because it closes the page that the field names.
        CloseCurrentSettingUI();
        this.option = option;
        // The panel is found by its enum name: Option.Audio is 3, and pages[3] gives
        // "SettingAudio".
        UIManager.OpenPanel($"{pages[(int)option]}");
    }

    void OnBackButton() => GoBack();

    void CloseCurrentSettingUI()
    {
        if (option != Option.None)
            UIManager.Close(pages[(int)option]).Forget();
    }

    MButton? ButtonOf(Option option) => option switch
    {
        Option.Game => View.gameButton,
        Option.Graphic => View.graphicButton,
        Option.Audio => View.audioButton,
        Option.Control => View.controlButton,
        _ => null,
    };
}
