namespace Veyra.Play.Social.Mailbox;

/// <summary>The tab for system mail, the only kind of mail.</summary>
public sealed class MailNavWidget : UIWidget<MailNavWidgetView>
{
    protected override Task OnCreate()
    {
        View.navLabel.Text = "#系统邮件";
        View.mailNavButton.selected = true;
        return Task.CompletedTask;
    }
}
