namespace Veyra.Play.Feedback;

/// <summary>Button that appears while the connection is slow or the frame rate low, until the player has reported it.</summary>
public sealed class LagFeedbackBtnWidget : UIWidget<LagFeedbackBtnWidgetView>
{
    /// <summary>Seconds of uninterrupted lag after which the button appears.</summary>
    const float LagFeedbackShowDelay = 2;

    /// <summary>Seconds without lag after which the button disappears.</summary>
    const float LagFeedbackDisappearDelay = 3;

    /// <summary>Round trip in milliseconds above which the connection counts as slow.</summary>
    const float NetworkLagThreshold = 100;

    /// <summary>Frames per second below which the game counts as stuttering.</summary>
    const float FpsThreshold = 15;

    /// <summary>Duration in seconds of the button's opening and closing animation.</summary>
    const float MotionTime = 0.3f;

    /// <summary>Seconds of uninterrupted lag so far.</summary>
    float lagDetectionTime;

    /// <summary>Seconds without lag since the button is shown.</summary>
    float lagFeedbackShowTime;

    public bool IsShowing { get; private set; }

    async Task Show()
    {
        RootElement!.IsShown = true;
        InitMotionState("ShowLagFeedbackBtnWidget");
        TryPlay("ShowLagFeedbackBtnWidget");
        await Frame.Delay(MotionTime);
        if (IsShowing)
            TryPlay("LoopLagFeedbackBtnWidget");
    }

    async Task Hide()
    {
        InitMotionState("HideLagFeedbackBtnWidget");
        TryPlay("HideLagFeedbackBtnWidget");
        await Frame.Delay(MotionTime);
        if (IsShowing || RootElement == null)
            return;
        StopAllMotion();
        RootElement.IsShown = false;
    }

    protected override Task OnCreate()
    {
        View.lagFeedbackButton.onClick = static () => UIManager.Open<LagFeedbackPanel>().Forget();
        RootElement!.IsShown = false;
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
