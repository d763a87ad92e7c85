namespace Veyra.Play.Tips;

/// <summary>A warning in large letters that disappears after some seconds. The owner starts the next one when this one is hidden.</summary>
public sealed class HudBannerTipWidget : UIWidget<HudBannerTipWidgetView>
{
    const float Seconds = 3;

    public void Init(string tipsText, string infoText, Color color) => Show(tipsText, infoText, color).Forget();

    protected override Task OnCreate()
    {
        RootElement!.IsShown = false;
        return Task.CompletedTask;
    }

    async Task Show(string tipsText, string infoText, Color color)
    {
        const string show = "ShowHudBannerTipWidget", hide = "HideHudBannerTipWidget";
        InitMotionState(hide);
        InitMotionState(show);
        View.tipLabelPro.value = tipsText;
        View.viceTipLabelPro.value = infoText;
        View.tipLabelPro.SetTextColor(color);
        RootElement!.IsShown = true;
        await FullPlay(show);
        await Frame.Delay(Seconds);
        await FullPlay(hide);
        RootElement.IsShown = false;
    }
}
