/*
 * Fills one reusable popup frame with the content that PopUpPanel passes to SetPopUpInfo. That
 * method picks a style by the runtime type of the info, and each style first calls the private
 * Show, which resets the texts and buttons, then adds what its kind needs. PopUpPanel calls
 * PlayShowMotion once the frame is visible, and OnHide when it closes the popup. As the frame is
 * shared, whatever a style leaves unset carries over from the popup before.
 */
using static Veyra.Base.Interface.LocalizationManager;

namespace Veyra.Play.Tips;

/// <summary>Shows all kinds of popups.</summary>
public sealed class PopUpDefaultWidget : UIWidget<PopUpDefaultWidgetView>
{
    /// <summary>
    /// Callback of the present popup for its end; null for kinds other than PopupInfoResult.
    /// </summary>
    Action? hideCallback;

    public void SetPopUpInfo(PopupInfoBase info)
    {
        // Cleared first because only the result style sets it; otherwise a later popup would run
        // the callback of an earlier one.
        hideCallback = null;
        switch (info)
        {
            case PopupInfoConfirm confirm: ShowConfirmStyle(confirm); break;
            case PopupInfoConfirmTitle confirm: ShowConfirmTitleStyle(confirm); break;
            case PopupInfoResult result: ShowResultStyle(result); break;
            case PopupInfoResultTitle result: ShowResultTitleStyle(result); break;
            case PopupInfoPicture picture: Show(picture.title, picture.content, picture.okCallback); break;
        }
    }

    public void ShowConfirmStyle(PopupInfoConfirm info)
    {
        // Show comes first because it hides the cancel and close buttons, which the next lines
        // turn on again.
        Show(info.title, info.content, info.okCallback, info.confirmText);
        View.cancelButton.IsShown = true;
        View.closeButton.IsShown = info.isShowCloseButton;
        SetCancelAction(info.cancelCallback, info.cancelText);
        SetCloseAction(info.closeCallback);
    }

    public void ShowConfirmTitleStyle(PopupInfoConfirmTitle info)
    {
        Show(info.title, info.content, info.okCallback);
        View.cancelButton.IsShown = true;
        SetCancelAction(info.cancelCallback, null);
    }

    public void ShowResultStyle(PopupInfoResult info)
    {
        Show(null, info.content, info.okCallback);
        hideCallback = info.hideCallback;
    }

    public void ShowResultTitleStyle(PopupInfoResultTitle info) => Show(info.title, info.content, info.okCallback);

    public void SetTitle(string? title) => View.titleLabel.Text = Mark(title);

    public void SetContent(string? content) => View.messageLabel.Text = Mark(content);

    public void SetConfirmAction(Action? action, string? text)
    {
        View.confirmButton.onClick = action;
        // Null selects the default label, while an empty text counts as given.
        View.confirmLabelPro.value = text == null ? "#General_Agree" : Mark(text);
    }

    public void SetCancelAction(Action? action, string? text)
    {
        View.cancelButton.onClick = action;
        View.cancelLabelPro.value = text == null ? "#General_Cancel" : Mark(text);
    }

    public void SetCloseAction(Action? action) => View.closeButton.onClick = action;

    public void PlayShowMotion()
    {
        const string motion = "ShowPopUpDefault";
        InitMotionState(motion);
        TryPlay(motion);
    }

    public void OnHide()
    {
        // The field is cleared before the call, so the callback runs once even if it leads back
        // here or throws.
        var callback = hideCallback;
        hideCallback = null;
        callback?.Invoke();
    }

    /// <summary>Presses the button that changes nothing: close, otherwise cancel, otherwise the only button.</summary>
    public void Decline()
    {
        // The order is the rule: a question without a close button yields cancel, and a result
        // yields confirm. No method here hides confirm, so First has a button to fall back on.
        MButton[] buttons = [View.closeButton, View.cancelButton, View.confirmButton];
        buttons.First(static button => button.IsShown).onClick?.Invoke();
    }

    protected override Task OnCreate()
    {
        View.messageLabel.ToggleRichText(true);
        return Task.CompletedTask;
    }

    /// <summary>Shows the popup with one button. Questions add the other buttons afterwards.</summary>
    void Show(string? title, string? content, Action? okCallback, string? confirmText = null)
    {
        SetTitle(title);
        SetContent(content);
        SetConfirmAction(okCallback, confirmText);
        // Both null and empty hide the title, so results without a title can pass null.
        View.titleLabel.IsShown = !string.IsNullOrEmpty(title);
        View.cancelButton.IsShown = false;
        View.closeButton.IsShown = false;
    }
}
