using Veyra.Config;

namespace Veyra.Play.Hud;

/// A line of text in the feed.
public sealed class DynamicInfoWidget : DynamicItemWidget<DynamicInfoWidgetView>
{
    /// For who gives no sound time.
    const float OtherTime = 8;

    public void ShowMessage(int messageId)
    {
        if (ConfigLoader.MessageMap.TryGetValue(messageId, out var message))
            ShowDynamicMessage(message.otherMsg, 0, UsualTime);
    }

    public void ShowDynamicMessage(string? content, int messageType, float displayTime)
    {
        if (string.IsNullOrEmpty(content))
            return;
        var label = View.infoLabelPro;
        label.RichText = true;
        label.value = content;
        label.SetTextColor(messageType switch { 1 => new Color(1, 1, 0), 2 => new Color(1, 0, 0), _ => Color.White });
        Show(displayTime > 0 && float.IsFinite(displayTime) ? displayTime : OtherTime);
    }
}
