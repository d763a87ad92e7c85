/*
 * Writes the given text to the label, replacing the previous text.
 */
namespace Veyra.Play.Tips;

public sealed class NotificationWidget : UIWidget<NotificationWidgetView>
{
    public void SetNotification(string tips) => View.messageLabelPro.value = tips;
}
