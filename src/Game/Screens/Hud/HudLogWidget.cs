/*
 * Empties both labels of the log line at creation, so that no text from the layout is seen.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class HudLogWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.HudLogWidget;

    public override Type ViewType => typeof(HudLogWidgetView);

    protected override Task OnCreate()
    {
        var view = (HudLogWidgetView)_baseView!;
        view.logTagLabelPro.value = view.logMessageLabelPro.value = "";
        return Task.CompletedTask;
    }
}
