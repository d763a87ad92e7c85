using Engine.Interface;

namespace Veyra.Play.Feedback;

/// Shows itself while the game stutters, until the player has told us of it.
public sealed class LagFeedbackBtnWidget : UIWidget<LagFeedbackBtnWidgetView>
{
    const float LagFeedbackShowDelay = 2, LagFeedbackDisappearDelay = 3, NetworkLagThreshold = 100, FpsThreshold = 15, MotionTime = 0.3f;

    /// In seconds: of lag without a pause, and without lag since.
    float lagDetectionTime, lagFeedbackShowTime;

    public bool IsShowing { get; private set; }

    async Task Show()
    {
        RootElement!.Style.Display = Display.Flex;
        TryPlay("ShowLagFeedbackBtnWidget");
        await Frame.Delay(MotionTime);
        if (IsShowing)
            TryPlay("LoopLagFeedbackBtnWidget");
    }

    async Task Hide()
    {
        TryPlay("HideLagFeedbackBtnWidget");
        await Frame.Delay(MotionTime);
        if (IsShowing || RootElement == null)
            return;
        StopAllMotion();
        RootElement.Style.Display = Display.None;
    }

    protected override Task OnCreate()
    {
        View.lagFeedbackButton.onClick = static () => UIManager.Open<LagFeedbackPanel>().Forget();
        RootElement!.Style.Display = Display.None;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (FPSPingTool.IsLagFeedbackReported && !IsShowing)
            return;
        if (NetManager.IsConnected && (FPSPingTool.Ping > NetworkLagThreshold || FPSPingTool.FPS < FpsThreshold))
        {
            lagFeedbackShowTime = 0;
            lagDetectionTime += deltaTime;
            if (lagDetectionTime >= LagFeedbackShowDelay && !IsShowing)
                SetShown(true);
            return;
        }
        lagDetectionTime = 0;
        if (IsShowing && (lagFeedbackShowTime += deltaTime) >= LagFeedbackDisappearDelay)
            SetShown(false);
    }

    void SetShown(bool isShown)
    {
        IsShowing = isShown;
        lagDetectionTime = lagFeedbackShowTime = 0;
        (isShown ? Show() : Hide()).Forget();
    }
}
