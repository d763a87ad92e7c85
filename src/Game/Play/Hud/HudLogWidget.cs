/*
 * Empties both labels on creation, so that no text from the layout shows.
 */
namespace Veyra.Play.Hud;

public sealed class HudLogWidget : UIWidget<HudLogWidgetView>
{
    protected override Task OnCreate()
    {
        View.logTagLabelPro.value = View.logMessageLabelPro.value = "";
        return Task.CompletedTask;
    }
}
