/*
 * Shows a text with an icon; an SVG with a path becomes the background directly, while the rest
 * goes through MuiUtil.ShowPicture, which isn't awaited.
 */
namespace Veyra.Play.Tips;

public sealed class IconTextTipWidget : CommonTipWidget<IconTipInfo, IconTextTipWidgetView>
{
    protected override void Fill(IconTipInfo info)
    {
        View.tipLabelPro.value = info.tip ?? "";
        if (info.iconType == ImageType.SVG && !string.IsNullOrEmpty(info.icon))
            View.tipVector.Style.BackgroundImage = new Engine.Interface.SignPicture(info.icon);
        else
            MuiUtil.ShowPicture(View.tipVector, info.icon).Forget();
    }
}
