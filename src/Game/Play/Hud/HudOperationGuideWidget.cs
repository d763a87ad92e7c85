/*
 * Writes the guide text into its label, while the base class times its display.
 */
namespace Veyra.Play.Hud;

public sealed class HudOperationGuideWidget : HudGuideWidget<HudOperationGuideWidgetView>
{
    protected override void SetText(string content) => View.guideLabelPro.value = content;
}
