/*
 * Shows an operation hint in its own view, with the timing inherited from HudGuideWidget.
 */
namespace Veyra.Gameplay.Modules.UI;

public sealed class HudOperationGuideWidget : HudGuideWidget
{
    public override Type ViewType => typeof(HudOperationGuideWidgetView);

    protected override void SetText(string content) => ((HudOperationGuideWidgetView)_baseView!).guideLabelPro.value = content;
}
