namespace Veyra.Play.Feedback;

/// Opens the form.
public sealed class FeedbackBtnWidget : UIWidget<FeedbackBtnWidgetView>
{
    protected override Task OnCreate()
    {
        View.feedbackButton.onClick = static () => UIManager.Open<FeedbackPanel>().Forget();
        return Task.CompletedTask;
    }
}
