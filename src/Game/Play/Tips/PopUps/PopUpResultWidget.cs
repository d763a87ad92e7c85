/*
 * Shows a message with one button for PopUpsPanel; a null text clears the previous one.
 */
namespace Veyra.Play.Tips;

public sealed class PopUpResultWidget : PopUpWidget<PopupInfoResult, PopUpResultWidgetView>
{
    public override void SetPopupInfo(PopupInfoResult info)
    {
        View.contentLabel.Text = info.content ?? "";
        View.okButton.onClick = info.okCallback;
    }
}
