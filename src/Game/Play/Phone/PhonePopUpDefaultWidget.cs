namespace Veyra.Play.Phone;

/// Its words and two buttons.
public sealed class PhonePopUpDefaultWidget : UIWidget<PhonePopUpDefaultWidgetView>
{
    public void SetInfo(string question, Action confirm, Action cancel)
    {
        View.bodyTextLabel.text = question;
        View.confirmButton.onClick = confirm;
        View.cancelButton.onClick = cancel;
    }
}
