using Engine.Interface;

namespace Veyra.Play.Feedback;

/// <summary>Form in which the player reports a fault or a wish, with a text and up to six pictures.</summary>
public sealed class FeedbackPanel : UIPanel<FeedbackView>
{
    const int MaxDescriptionLength = 500;

    readonly List<FeedbackUploadWidget> feedbackUploadWidgets = [];
    bool isSending;

    protected override async Task OnOpen()
    {
        TakeInput<FeedbackUiMode>();
        View.maxCountLabel.Text = $"{MaxDescriptionLength}";
        View.descriptionTextField.MaxLength = MaxDescriptionLength;
        View.descriptionTextField.On<ValueChangedEvent<string>>(change => Count(change.New));
        FeedbackSender.KeepDigits(View.phoneNumberTextField, FeedbackSender.MaxPhoneNumberLength);
        FeedbackSender.KeepDigits(View.qqTextField, FeedbackSender.MaxQQLength);
        View.closeButton.onClick = CloseForm;
        View.submitButton.onClick = () => Submit().Forget();
        View.contactButton.onClick = static () => UIManager.Open<SplashAnnouncementPanel>().Forget();
        Count("");
        for (var i = 0; i < FeedbackLimits.Pictures; i++)
        {
            if (await UIManager.CreateWidget<FeedbackUploadWidget>() is not { RootElement: { } root } slot)
                continue;
            feedbackUploadWidgets.Add(slot);
            View.imageUploadGroup.Add(root);
        }
    }

    protected override Task OnShow()
    {
        TryPlay("ShowFeedback");
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var slot in feedbackUploadWidgets)
            slot.Update(deltaTime);
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(feedbackUploadWidgets);

    static void CloseForm() => UIManager.Close(PanelEnum.Feedback).Forget();

    void Count(string description)
    {
        View.currentCountLabel.Text = $"{description.Length}";
        View.submitButton.IsEnabled = description != "";
    }

    /// <summary>Sends the report once, even if the button is pressed again. The form keeps its text if sending fails.</summary>
    async Task Submit()
    {
        if (isSending)
            return;
        if (View.descriptionTextField.Value == "")
        {
            MuiUtil.Refuse("#请输入反馈内容");
            return;
        }
        isSending = true;
        try
        {
            var medias = feedbackUploadWidgets.Select(static slot => slot.ImageOrVideoUrl).Where(static url => url != "").ToArray();
            if (!await FeedbackSender.Send(0, View.descriptionTextField.Value,
                View.phoneNumberTextField.Value, View.qqTextField.Value, medias))
                return;
            MuiUtil.ShowNotification("#反馈提交成功", true);
            CloseForm();
        }
        finally
        {
            isSending = false;
        }
    }
}
