/*
 * Shows a coloured warning of two texts that plays itself in, stays a while, plays itself out and
 * is hidden again.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// A warning in large letters that goes by itself. Its owner starts the next one when this is hidden.
public sealed class HudBannerTipWidget : UIWidget
{
    const float Seconds = 3;

    public override WidgetEnum Name => WidgetEnum.HudBannerTipWidget;

    public override Type ViewType => typeof(HudBannerTipWidgetView);

    /// <summary>
    /// Show runs within this call up to its first wait, so texts, colour and display are set when
    /// Init returns. A second Init before the hide would be cut short by the last line of the
    /// first.
    /// </summary>
    public void Init(string tipsText, string infoText, Color color) => Show(tipsText, infoText, color).Forget();

    protected override Task OnCreate()
    {
        RootElement!.Style.Display = Display.None;
        return Task.CompletedTask;
    }

    async Task Show(string tipsText, string infoText, Color color)
    {
        const string show = "ShowHudBannerTipWidget", hide = "HideHudBannerTipWidget";
        var view = (HudBannerTipWidgetView)_baseView!;
        InitMotionState(hide);
        InitMotionState(show);
        (view.tipLabelPro.value, view.viceTipLabelPro.value) = (tipsText, infoText);
        view.tipLabelPro.SetTextColor(color);
        RootElement!.Style.Display = Display.Flex;
        await FullPlay(show);
        // Counted from the end of the show motion, so the time on screen is longer than Seconds.
        await Frame.Delay(Seconds);
        await FullPlay(hide);
        RootElement.Style.Display = Display.None;
    }
}
