namespace Veyra.Play.Social.Mailbox;

/// <summary>A mail in the list. Shows whether it was read, has attachments, and when it expires.</summary>
public sealed class MailOptionWidget : UIWidget<MailOptionWidgetView>
{
    static readonly string[] looks = ["selected", "read", "expired", "expiredSelected"];

    MailInfo? mail;
    float sinceRefresh;
    bool isSelected;

    public Action<MailInfo>? Chosen { get; set; }

    public void SetData(MailInfo mail, bool isSelected)
    {
        (this.mail, this.isSelected) = (mail, isSelected);
        View.supplyTitleLabel.text = mail.Title;
        View.getSupplyButton.IsShown = mail is { AttachmentList.Count: > 0, IsGetAttachment: false };
        RefreshTime();
    }

    protected override Task OnCreate()
    {
        View.mailOptionButton.onClick = () =>
        {
            if (mail != null)
                Chosen?.Invoke(mail);
        };
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        sinceRefresh += deltaTime;
        if (mail != null && sinceRefresh >= 1)
            RefreshTime();
    }

    void RefreshTime()
    {
        sinceRefresh = 0;
        if ((long)mail!.EndTime < DayTimeManager.GetServerTimeSeconds())
            mail.IsTimeOut = true;
        View.statusLabel.text = mail.IsTimeOut ? Phrase.Of("已过期")
            : Phrase.Of("{0}后过期", DayTimeManager.GetLastTimeDHString((long)mail.EndTime));
        var look = mail.IsTimeOut ? isSelected ? "expiredSelected" : "expired" : mail.MailStatus == MailStatus.Unread ? ""
            : isSelected ? "selected" : "read";
        foreach (var name in looks)
            View.mailOptionButton.SetClass(name, name == look);
    }
}
