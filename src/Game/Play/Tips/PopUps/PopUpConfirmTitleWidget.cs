/*
 * Shows a question with a title and two buttons for PopUpsPanel; each call replaces both texts and
 * both callbacks, so nothing remains of the previous question.
 */
namespace Veyra.Play.Tips;

public sealed class PopUpConfirmTitleWidget : PopUpWidget<PopupInfoConfirmTitle, PopUpConfirmTitleWidgetView>
{
    public override void SetPopupInfo(PopupInfoConfirmTitle info)
    {
        View.titleLabel.Text = info.title ?? "";
        View.contentLabel.Text = info.content ?? "";
        View.okButton.onClick = info.okCallback;
        View.cancelButton.onClick = info.cancelCallback;
    }
}
