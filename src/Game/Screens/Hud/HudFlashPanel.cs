/*
 * Shows a mark for a moment and then puts itself away: a show resets and plays one motion, waits
 * for the delay that TryPlay returns, and hides the panel.
 */
using Engine;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// A short mark for each opponent who goes down.
public sealed class HudFlashPanel : UIPanel
{
    const string Motion = "ShowHudKillMark";

    public override PanelEnum Name => PanelEnum.HudFlash;

    public override Type ViewType => typeof(HudFlashView);

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        return Task.CompletedTask;
    }

    protected override async Task OnShow()
    {
        var view = (HudFlashView)_baseView!;
        SetAsFirstSibling();
        // Stopping and resetting come before the opacities are set, as a reset afterwards could
        // overwrite them.
        StopAllMotion();
        InitMotionState(Motion);
        (view.flashGroup.Style.Opacity, view.killedMarkImage.Style.Opacity) = (0.1f, 1);
        await Frame.Delay(TryPlay(Motion));
        Hide().Forget();
    }
}
