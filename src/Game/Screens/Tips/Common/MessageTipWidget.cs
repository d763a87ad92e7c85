/*
 * Fills a tip with sender, message and portrait. Missing texts become empty, so a refilled widget
 * keeps none of the last message; the portrait is not awaited.
 */
using Engine;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class MessageTipWidget : CommonTipWidget<MessageTipInfo>
{
    public override WidgetEnum Name => WidgetEnum.MessageTipWidget;

    public override Type ViewType => typeof(MessageTipWidgetView);

    protected override void Fill(MessageTipInfo info)
    {
        var view = (MessageTipWidgetView)_baseView!;
        (view.senderNameLabelPro.value, view.messageLabelPro.value) = (info.senderName ?? "", info.message ?? "");
        MuiUtil.ShowPicture(view.senderImage, info.senderIcon).Forget();
    }
}
