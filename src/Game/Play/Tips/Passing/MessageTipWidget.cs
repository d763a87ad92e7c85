/*
 * Shows a message with its sender's name and picture; the picture isn't awaited, so the texts
 * don't wait for it.
 */
namespace Veyra.Play.Tips;

public sealed class MessageTipWidget : CommonTipWidget<MessageTipInfo, MessageTipWidgetView>
{
    protected override void Fill(MessageTipInfo info)
    {
        View.senderNameLabelPro.value = info.senderName ?? "";
        View.messageLabelPro.value = info.message ?? "";
        MuiUtil.ShowPicture(View.senderImage, info.senderIcon).Forget();
    }
}
