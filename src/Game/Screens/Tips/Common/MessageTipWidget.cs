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
        ShowPicture(info.senderIcon, view.senderImage).Forget();
    }
}
