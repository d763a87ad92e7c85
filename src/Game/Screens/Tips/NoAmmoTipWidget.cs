/*
 * Shows a tip until it is told to hide, with one motion for coming, one that loops and one for
 * going.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class NoAmmoTipWidget : UIWidget
{
    bool _showTip;

    public override WidgetEnum Name => WidgetEnum.NoAmmoTipWidget;

    public override Type ViewType => typeof(NoAmmoTipWidgetView);

    public void ShowTip()
    {
        _showTip = true;
        RootElement!.Style.Display = Display.Flex;
        Restart("ShowNoAmmoTipWidget");
        TryPlay("LoopNoAmmoTipWidget");
    }

    public void HideTip()
    {
        // Hide clears the flag before its first wait, so further calls while the tip is going
        // don't start the hide motion anew.
        if (_showTip)
            Hide().Forget();
    }

    protected override Task OnCreate()
    {
        RootElement!.Style.Display = Display.None;
        return Task.CompletedTask;
    }

    async Task Hide()
    {
        _showTip = false;
        await Frame.Delay(Restart("HideNoAmmoTipWidget"));
        // It may have been wanted again meanwhile.
        if (!_showTip)
            RootElement!.Style.Display = Display.None;
    }

    /// <summary>
    /// Stops what still runs, such as the loop, before the new motion. Hide waits for as long as
    /// the number returned here.
    /// </summary>
    float Restart(string motion)
    {
        StopAllMotion();
        InitMotionState(motion);
        return TryPlay(motion);
    }
}
