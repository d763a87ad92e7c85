using Engine.Interface;

namespace Veyra.Play.Feedback;

/// <summary>Form in which the player reports a fault or a wish, with a text and up to six pictures.</summary>
public sealed class FeedbackPanel : UIPanel<FeedbackView>
{
    const int MaxDescriptionLength = 500;

    /// <summary>
    /// What each account has written but not sent: the description, the phone number and the QQ number. The form can close at any time, for
    /// example when a race ends, and shows them again.
    /// </summary>
    static readonly Dictionary<ulong, string[]> unsent = [];

    readonly List<FeedbackUploadWidget> feedbackUploadWidgets = [];
    string[] texts = [];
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
        KeepTexts();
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

    /// <summary>Shows the texts that the player hasn't sent yet, and keeps all changes.</summary>
    void KeepTexts()
    {
        var account = DataManager.Player?.BaseInfo?.Id ?? 0;
        texts = unsent.TryGetValue(account, out var kept) ? kept : unsent[account] = ["", "", ""];
        MTextField[] fields = [View.descriptionTextField, View.phoneNumberTextField, View.qqTextField];
        for (var i = 0; i < fields.Length; i++)
        {
            var (field, place) = (fields[i], i);
            field.Value = texts[i];
            field.On<ValueChangedEvent<string>>(_ => texts[place] = field.Value);
        }
    }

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
            Array.Fill(texts, "");
            MuiUtil.ShowNotification("#反馈提交成功", true);
            CloseForm();
        }
        finally
        {
            isSending = false;
        }
    }
}
