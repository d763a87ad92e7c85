using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Social.Mailbox;

/// <summary>The player's mailbox, the newest mail first. Attached items can be moved to the bag.</summary>
public sealed class MailPanel : UIPanel<MailView>
{
    const float ClickPause = 1, RowHeight = 88;

    readonly List<MailInfo> mails = [];
    readonly Dictionary<Element, MailOptionWidget> rows = [];
    readonly List<AvailableItemMailWidget> attachments = [];
    MailInfo? selected;

    static MailData? Box => DataManager.Player?.MailData;

    /// <summary>Requests the mails from the server.</summary>
    internal static async Task Fetch()
    {
        if (await NetCmd.GetAllMails(new MailBoxReq()) is { } answer && answer.IsOk())
            DataManager.Player?.TryUpdateMailData(answer.Data.Mails);
        else
            MuiUtil.Refuse("#邮件读取失败");
    }

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        MuiUtil.ShowBackButton("#邮件", static () => UIManager.Close(PanelEnum.Mail).Forget());
        View.claimButton.onClick = () => Claim().Forget();
        View.deleteButton.onClick = AskDelete;
        View.claimButton.SetClickInterval(ClickPause);
        View.deleteButton.SetClickInterval(ClickPause);
        await Task.WhenAll(UIManager.PreloadWidget<MailOptionWidget>(), UIManager.PreloadWidget<AvailableItemMailWidget>(), Fetch());
        if (!HasView)
            return;
        if (await UIManager.CreateWidget<MailNavWidget>() is { RootElement: { } tab })
            View.navGroup.Add(tab);
        Listen(LogicCmd.NotifyMailboxState, _ => FetchNews().Forget());
        mails.AddRange(Box?.SystemMailInfoList ?? []);
        View.mailsListView.RowHeight = RowHeight;
        View.mailsListView.ItemsSource = mails;
        View.mailsListView.makeFunc = MakeRow;
        View.mailsListView.bindAction = (row, index) => rows[row].SetData(mails[index], mails[index] == selected);
        Select(mails.FirstOrDefault());
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var row in rows.Values)
            row.Update(deltaTime);
    }

    protected override void OnClose()
    {
        MuiUtil.HideBackButton();
        RedDotManager.SetMailRedDot(mails.Exists(static mail => mail.MailStatus == MailStatus.Unread));
    }

    protected override void OnClear()
    {
        foreach (var row in rows.Values)
            row.Clear();
        MuiUtil.ClearWidgets(attachments);
    }

    /// <summary>Lists a mail that arrives while the mailbox is open.</summary>
    async Task FetchNews()
    {
        await Fetch();
        if (!HasView)
            return;
        mails.Clear();
        mails.AddRange(Box?.SystemMailInfoList ?? []);
        Select(mails.Find(mail => mail.MailId == selected?.MailId) ?? mails.FirstOrDefault());
    }

    Element MakeRow()
    {
        var row = UIManager.CreateWidgetSync<MailOptionWidget>()!;
        row.Chosen = Select;
        rows[row.RootElement!] = row;
        return row.RootElement!;
    }

    void Select(MailInfo? mail)
    {
        selected = mail;
        if (mail is { MailStatus: MailStatus.Unread })
        {
            Box?.ChangeMailStatus(mail.MailId, MailStatus.Read);
            NetCmd.ReadMailReq(new ReadMailReq { Mailid = mail.MailId }, static _ => { });
        }
        Refresh();
    }

    void Refresh()
    {
        View.emptyGroup.IsShown = mails.Count == 0;
        View.mailboxConGroup.IsShown = mails.Count > 0;
        View.mailDetailViewGroup.IsShown = selected != null;
        View.curMailsLabel.text = $"{mails.Count}";
        View.unreadCountLabel.text = $"{mails.Count(static mail => mail.MailStatus == MailStatus.Unread)}";
        View.mailsListView.RefreshItems();
        if (selected == null)
            return;
        View.mailTitleLabel.text = selected.Title;
        View.mailDateLabel.text = DayTimeManager.GetTimeStringYMDHM((long)selected.SendTime);
        View.senderNameLabel.text = selected.SenderName;
        View.mailContentLabel.text = selected.Content;
        // A mail with unclaimed items can't be deleted; any other mail can.
        var isFull = selected is { AttachmentList.Count: > 0, IsGetAttachment: false, IsTimeOut: false };
        View.attachmentsScrollView.IsShown = selected.AttachmentList.Count > 0;
        // Items that were taken or have expired are pale.
        View.attachmentsScrollView.Style.Opacity = isFull ? 1 : 0.4f;
        View.claimButton.IsShown = isFull;
        View.deleteButton.Style.Visibility = isFull ? Visibility.Hidden : Visibility.Visible;
        for (var i = 0; i < Math.Max(selected.AttachmentList.Count, attachments.Count); i++)
        {
            if (i == attachments.Count)
            {
                attachments.Add(UIManager.CreateWidgetSync<AvailableItemMailWidget>()!);
                View.attachmentsScrollView.AddElement(attachments[i].RootElement!);
            }
            attachments[i].SetItemId(i < selected.AttachmentList.Count ? selected.AttachmentList[i] : null);
        }
    }

    async Task Claim()
    {
        if (selected is not { } mail)
            return;
        var answer = await NetCmd.CollectMailReq(new CollectMailReq { Mailid = mail.MailId });
        var isTaken = answer.IsOk() && answer.Data.Succ;
        if (isTaken && mails.Find(listed => listed.MailId == mail.MailId) is { } taken)
            taken.IsGetAttachment = true;
        // The server decides whether the bag has room, since money needs none and things of the same kind share a place.
        if (!isTaken && StoreManager.Backpack.Data.GetPackageLastCount() < mail.AttachmentList.Count)
            MuiUtil.Refuse("#仓库已满");
        else
            MuiUtil.ShowNotification(isTaken ? "#领取成功" : "#领取失败", true);
        if (HasView)
            Refresh();
    }

    void AskDelete() => PopupManager.Show(new PopupInfoConfirm
    {
        title = "#删除", content = "#确认删除该邮件吗？", confirmText = "#确认", cancelText = "#取消", isShowCloseButton = false,
        okCallback = () =>
        {
            PopupManager.Hide();
            Delete().Forget();
        },
        cancelCallback = PopupManager.Hide,
    });

    async Task Delete()
    {
        if (selected is not { } mail)
            return;
        var answer = await NetCmd.DelMailReq(new DelMailReq { Mailid = mail.MailId });
        var isGone = answer.IsOk() && answer.Data.Succ;
        MuiUtil.ShowNotification(isGone ? "#邮件已删除" : "#邮件无法删除", true);
        if (!isGone)
            return;
        Box?.Remove(mail.MailId);
        var place = mails.FindIndex(listed => listed.MailId == mail.MailId);
        if (place < 0)
            return;
        mails.RemoveAt(place);
        if (HasView && selected?.MailId == mail.MailId)
            Select(mails.Count == 0 ? null : mails[Math.Min(place, mails.Count - 1)]);
    }
}
