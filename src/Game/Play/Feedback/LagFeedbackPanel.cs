/*
 * Sends a stutter report through FeedbackSender with type 1, a fixed text, no pictures and an
 * optional QQ number. After success, Submit records the report in the player preferences and in
 * FPSPingTool; the latter flag keeps a hidden LagFeedbackBtnWidget from appearing again.
 */
namespace Veyra.Play.Feedback;

/// <summary>Form that reports that the game stutters. The player can leave a contact.</summary>
public sealed class LagFeedbackPanel : UIPanel<LagFeedbackView>
{
    bool isSending;

    protected override Task OnOpen()
    {
        TakeInput<FeedbackUiMode>();
        View.closeButton.onClick = CloseForm;
        View.submitButton.onClick = () => Submit().Forget();
        // Digits only, at most 12, so the number fits the long that Send parses; an empty field is
        // sent as 0.
        FeedbackSender.KeepDigits(View.qqTextField, FeedbackSender.MaxQQLength);
        return Task.CompletedTask;
    }

    protected override Task OnShow()
    {
        TryPlay("ShowLagFeedback");
        return Task.CompletedTask;
    }

    static void CloseForm() => UIManager.Close(PanelEnum.LagFeedback).Forget();

    async Task Submit()
    {
        if (isSending)
            return;
        isSending = true;
        try
        {
            if (!await FeedbackSender.Send(1, "卡顿反馈", phone: "", View.qqTextField.Value, []))
                return;
            MuiUtil.ShowNotification("#反馈提交成功", true);
            PlayerPrefsUtil.SetIntValue("LagFeedback", 1);
            FPSPingTool.IsLagFeedbackReported = true;
            CloseForm();
        }
        finally
        {
            // Also reached when the server refuses, so the player can submit again from the open
            // form.
            isSending = false;
        }
    }
}
