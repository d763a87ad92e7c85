namespace Veyra.Play.Phone;

/// <summary>The text and the two buttons of a question on the phone.</summary>
public sealed class PhonePopUpDefaultWidget : UIWidget<PhonePopUpDefaultWidgetView>
{
    public void SetInfo(string question, Action confirm, Action cancel)
    {
        View.bodyTextLabel.text = question;
        View.confirmButton.onClick = confirm;
        View.cancelButton.onClick = cancel;
    }
}
