/*
 * Plays motions to show and hide a tip, while showTip holds the latest request for a pending Hide
 * to check.
 */
namespace Veyra.Play.Tips;

public sealed class NoAmmoTipWidget : UIWidget<NoAmmoTipWidgetView>
{
    bool showTip;

    public void ShowTip()
    {
        showTip = true;
        RootElement!.IsShown = true;
        Restart("ShowNoAmmoTipWidget");
        // Not Restart, which would stop the motion just begun.
        TryPlay("LoopNoAmmoTipWidget");
    }

    public void HideTip()
    {
        // A repeated call does nothing, because Hide clears showTip before it first waits.
        if (showTip)
            Hide().Forget();
    }

    protected override Task OnCreate()
    {
        RootElement!.IsShown = false;
        return Task.CompletedTask;
    }

    async Task Hide()
    {
        showTip = false;
        await Frame.Delay(Restart("HideNoAmmoTipWidget"));
        // The tip may have been shown again in the meantime.
        if (!showTip)
            RootElement!.IsShown = false;
    }

    float Restart(string motion)
    {
        StopAllMotion();
        InitMotionState(motion);
        return TryPlay(motion);
    }
}
