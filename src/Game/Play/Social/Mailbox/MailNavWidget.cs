namespace Veyra.Play.Social.Mailbox;

/// The kind of letters that is shown. There is one.
public sealed class MailNavWidget : UIWidget<MailNavWidgetView>
{
    protected override Task OnCreate()
    {
        View.navLabel.Text = "#系统邮件";
        View.mailNavButton.selected = true;
        return Task.CompletedTask;
    }
}
