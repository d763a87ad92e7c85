/*
 * Shows a message with a title and one button for PopUpsPanel, replacing the texts and callback of
 * the previous one.
 */
namespace Veyra.Play.Tips;

public sealed class PopUpResultTitleWidget : PopUpWidget<PopupInfoResultTitle, PopUpResultTitleWidgetView>
{
    public override void SetPopupInfo(PopupInfoResultTitle info)
    {
        View.titleLabel.Text = info.title ?? "";
        View.contentLabel.Text = info.content ?? "";
        View.okButton.onClick = info.okCallback;
    }
}
