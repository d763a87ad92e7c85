/*
 * Fills a tip with text and icon. A named SVG becomes the background at once; the rest goes to
 * ShowPicture, which is not awaited, so the text can stand before its picture.
 */
using Engine;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class IconTextTipWidget : CommonTipWidget<IconTipInfo>
{
    public override WidgetEnum Name => WidgetEnum.IconTextTipWidget;

    public override Type ViewType => typeof(IconTextTipWidgetView);

    protected override void Fill(IconTipInfo info)
    {
        var view = (IconTextTipWidgetView)_baseView!;
        view.tipLabelPro.value = info.tip ?? "";
        if (info.iconType == ImageType.SVG && !string.IsNullOrEmpty(info.icon))
            view.tipVector.Style.BackgroundImage = new Engine.Interface.SignPicture(info.icon);
        else
            MuiUtil.ShowPicture(view.tipVector, info.icon).Forget();
    }
}
