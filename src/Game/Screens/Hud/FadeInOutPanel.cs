/*
 * Covers the screen with one canvas in a colour and opacity that callers choose, or takes the
 * whole root out of the layout when nothing is to be covered; both ways go through Lay, and each
 * showing starts cleared.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Lays a colour over the whole screen.
public sealed class FadeInOutPanel : UIPanel
{
    public override PanelEnum Name => PanelEnum.FadeInOut;

    public override Type ViewType => typeof(FadeInOutView);

    public void SetColor(Color color, float opacity) => Lay(Display.Flex, color, opacity);

    public void ClearColor() => Lay(Display.None, Color.Clear, 0);

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        return Task.CompletedTask;
    }

    protected override Task OnShow()
    {
        ClearColor();
        return Task.CompletedTask;
    }

    void Lay(Display display, Color color, float opacity)
    {
        // With no view yet the call is dropped, not kept for later.
        if (_baseView is not FadeInOutView view)
            return;
        RootElement!.Style.Display = display;
        (view.FadeInOutCanvas.Style.BackgroundColor, view.FadeInOutCanvas.Style.Opacity) = (color, opacity);
    }
}
