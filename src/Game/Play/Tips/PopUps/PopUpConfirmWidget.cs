/*
 * Shows a question with two buttons for PopUpsPanel, without using the title or the close callback
 * of its info.
 */
namespace Veyra.Play.Tips;

public sealed class PopUpConfirmWidget : PopUpWidget<PopupInfoConfirm, PopUpConfirmWidgetView>
{
    public override void SetPopupInfo(PopupInfoConfirm info)
    {
        View.contentLabel.Text = info.content ?? "";
        // Only null selects the default label; an empty text is shown as given.
        View.confirmLabel.Text = info.confirmText ?? "#General_Agree";
        View.cancelLabel.Text = info.cancelText ?? "#General_Cancel";
        View.confirmButton.onClick = info.okCallback;
        View.cancelButton.onClick = info.cancelCallback;
    }
}
