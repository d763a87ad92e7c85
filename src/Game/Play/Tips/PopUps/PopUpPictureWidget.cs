/*
 * Shows a message with a picture and one button for PopUpsPanel.
 */
using Engine.Interface;

namespace Veyra.Play.Tips;

public sealed class PopUpPictureWidget : PopUpWidget<PopupInfoPicture, PopUpPictureWidgetView>
{
    public override void SetPopupInfo(PopupInfoPicture info)
    {
        View.titleLabel.Text = info.title ?? "";
        View.contentLabel.Text = info.content ?? "";
        View.confirmButton.onClick = info.okCallback;
        // Only a vector with a path is set directly; a sprite, or a vector without a path, goes to
        // MuiUtil.ShowPicture, which isn't awaited, so the popup doesn't wait for it.
        if (info.iconType == PopupInfoPicture.IconType.Vector && !string.IsNullOrEmpty(info.iconPath))
            View.pictureImage.Style.BackgroundImage = new SignPicture(info.iconPath);
        else
            MuiUtil.ShowPicture(View.pictureImage, info.iconPath).Forget();
    }
}
