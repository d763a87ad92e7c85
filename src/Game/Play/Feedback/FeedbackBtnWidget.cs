namespace Veyra.Play.Feedback;

/// <summary>Button that opens the feedback form.</summary>
public sealed class FeedbackBtnWidget : UIWidget<FeedbackBtnWidgetView>
{
    protected override Task OnCreate()
    {
        View.feedbackButton.onClick = static () => UIManager.Open<FeedbackPanel>().Forget();
        return Task.CompletedTask;
    }
}
