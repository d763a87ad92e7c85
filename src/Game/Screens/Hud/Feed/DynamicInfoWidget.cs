/*
 * Fills a feed entry with text, found in the message table by id or given directly, and starts its
 * display time through the base class; with nothing to say it never calls Show, so an idle widget
 * stays inactive and the list can tell.
 */
using Engine;
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;

namespace Veyra.Gameplay.Modules.UI;

/// A line of text in the feed.
public sealed class DynamicInfoWidget : DynamicItemWidget
{
    /// For who gives no sound time.
    const float OtherTime = 8;

    public override WidgetEnum Name => WidgetEnum.DynamicInfoWidget;

    public override Type ViewType => typeof(DynamicInfoWidgetView);

    public void ShowMessage(int messageId)
    {
        if (ConfigLoader.MessageMap.TryGetValue(messageId, out var message))
            ShowDynamicMessage(message.otherMsg, 0, UsualTime);
    }

    public void ShowDynamicMessage(string? content, int messageType, float displayTime)
    {
        if (string.IsNullOrEmpty(content))
            return;
        var label = ((DynamicInfoWidgetView)_baseView!).infoLabelPro;
        label.RichText = true;
        label.value = content;
        // Type 1 is yellow, 2 is red, and the rest white, among them the 0 that ShowMessage
        // passes.
        label.SetTextColor(messageType switch { 1 => new Color(1, 1, 0), 2 => new Color(1, 0, 0), _ => Color.White });
        // Zero, negative, NaN and infinite times become 8 seconds.
        Show(displayTime > 0 && float.IsFinite(displayTime) ? displayTime : OtherTime);
    }
}
