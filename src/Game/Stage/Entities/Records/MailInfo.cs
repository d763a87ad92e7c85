using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public sealed class MailInfo(Mail mail, string senderName)
{
    const uint Read = 1, AttachmentTaken = 2;

    public uint BaseId { get; } = mail.Baseid;

    public uint MailId { get; } = mail.Mailid;

    public string Title { get; } = mail.Title ?? "";

    public string Content { get; } = mail.Content ?? "";

    public string SenderName { get; } = senderName;

    /// <summary>Time of sending, in seconds of the server's time.</summary>
    public ulong SendTime { get; } = mail.SendTime;

    /// <summary>Time at which the mail expires, in seconds of the server's time.</summary>
    public ulong EndTime { get; } = mail.Exipire;

    public MailStatus MailStatus { get; set; } = (mail.MailStateMask & Read) != 0 ? MailStatus.Read : MailStatus.Unread;

    public bool IsGetAttachment { get; set; } = (mail.MailStateMask & AttachmentTaken) != 0;

    public bool IsTimeOut { get; set; }

    public List<MailItemClient> AttachmentList { get; } =
        [.. mail.Items.Select(static item => new MailItemClient((int)item.Id, (int)item.Num))];
}
