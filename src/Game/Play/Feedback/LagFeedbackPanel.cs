using Engine.Interface;

namespace Veyra.Play.Feedback;

/// Says that the game stutters, and how we can reach the player about it.
public sealed class LagFeedbackPanel : UIPanel<LagFeedbackView>
{
    bool isSending;

    protected override Task OnOpen()
    {
        InputManager.EnterMode<FeedbackUiMode>();
        CursorManager.ShowCursor();
        View.closeButton.onClick = CloseForm;
        View.submitButton.onClick = () => Submit().Forget();
        foreach (var (field, most) in new[]
            { (View.phoneNumberTextField, FeedbackSender.MaxPhoneNumberLength), (View.qqTextField, FeedbackSender.MaxQQLength) })
        {
            FeedbackSender.KeepDigits(field, most);
            field.On<ValueChangedEvent<string>>(_ => CheckSubmitButtonDisable());
        }
        CheckSubmitButtonDisable();
        return Task.CompletedTask;
    }

    protected override Task OnShow()
    {
        TryPlay("ShowLagFeedback");
        return Task.CompletedTask;
    }

    protected override void OnClose()
    {
        InputManager.ExitMode<FeedbackUiMode>();
        CursorManager.HideCursor();
    }

    static void CloseForm() => UIManager.Close(PanelEnum.LagFeedback).Forget();

    void CheckSubmitButtonDisable() => View.submitButton.IsEnabled = View.phoneNumberTextField.Value != "" || View.qqTextField.Value != "";

    async Task Submit()
    {
        if (isSending)
            return;
        isSending = true;
        try
        {
            if (!await FeedbackSender.Send(1, "卡顿反馈", View.phoneNumberTextField.Value, View.qqTextField.Value, []))
                return;
            MuiUtil.ShowNotification("#反馈提交成功", true);
            PlayerPrefsUtil.SetIntValue("LagFeedback", 1);
            FPSPingTool.IsLagFeedbackReported = true;
            CloseForm();
        }
        finally
        {
            isSending = false;
        }
    }
}
