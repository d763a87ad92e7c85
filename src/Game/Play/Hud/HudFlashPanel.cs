/*
 * Plays one motion each time the panel is shown, then hides the panel. OnShow first stops and
 * resets the motion, so that a repeated showing starts from the beginning.
 */
namespace Veyra.Play.Hud;

/// <summary>Flashes a mark for each opponent that the player defeats.</summary>
public sealed class HudFlashPanel : UIPanel<HudFlashView>
{
    const string Motion = "ShowHudKillMark";

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        return Task.CompletedTask;
    }

    protected override async Task OnShow()
    {
        SetAsFirstSibling();
        StopAllMotion();
        InitMotionState(Motion);
        View.flashGroup.Style.Opacity = 0.1f;
        View.killedMarkImage.Style.Opacity = 1;
        // The result of TryPlay is used as the delay, so the panel stays as long as that value
        // says.
        await Frame.Delay(TryPlay(Motion));
        Hide().Forget();
    }
}
