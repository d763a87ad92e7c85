/*
 * Fills a popup with a title, a text, one button and a picture, which is either drawn as a vector
 * sign or loaded.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class PopUpPictureWidget : PopUpWidget<PopupInfoPicture>
{
    public override WidgetEnum Name => WidgetEnum.PopUpPictureWidget;

    public override Type ViewType => typeof(PopUpPictureWidgetView);

    public override void SetPopupInfo(PopupInfoPicture info)
    {
        var view = (PopUpPictureWidgetView)_baseView!;
        (view.titleLabel.Text, view.contentLabel.Text) = (info.title ?? "", info.content ?? "");
        view.confirmButton.onClick = info.okCallback;
        // Only a vector icon with a path is drawn at once. Everything else, a vector without a
        // path included, goes to `ShowPicture`, which is not awaited, so the popup may appear
        // before its picture.
        if (info.iconType == PopupInfoPicture.IconType.Vector && !string.IsNullOrEmpty(info.iconPath))
            view.pictureImage.Style.BackgroundImage = new SignPicture(info.iconPath);
        else
            MuiUtil.ShowPicture(view.pictureImage, info.iconPath).Forget();
    }
}
