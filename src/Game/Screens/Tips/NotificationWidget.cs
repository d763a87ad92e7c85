/*
 * Shows a single message, written straight into the view's label, so the view must exist before
 * SetNotification is called.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class NotificationWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.NotificationWidget;

    public override Type ViewType => typeof(NotificationWidgetView);

    public void SetNotification(string tips) => ((NotificationWidgetView)_baseView!).messageLabelPro.value = tips;
}
