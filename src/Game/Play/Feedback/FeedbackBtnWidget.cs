namespace Veyra.Play.Feedback;

/// <summary>Button of the menu that opens the feedback form in its place.</summary>
public sealed class FeedbackBtnWidget : UIWidget<FeedbackBtnWidgetView>
{
    protected override Task OnCreate()
    {
        View.feedbackButton.onClick = static () =>
        {
            UIManager.Close(PanelEnum.SettingsPopUp).Forget();
            UIManager.Open<FeedbackPanel>().Forget();
        };
        return Task.CompletedTask;
    }
}
