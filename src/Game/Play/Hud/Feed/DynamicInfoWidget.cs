using Veyra.Config;

namespace Veyra.Play.Hud;

/// <summary>A text message in the feed.</summary>
public sealed class DynamicInfoWidget : DynamicItemWidget<DynamicInfoWidgetView>
{
    /// <summary>Seconds for which a message is shown if its sender gives no valid time.</summary>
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
