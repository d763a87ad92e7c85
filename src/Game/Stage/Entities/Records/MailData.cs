/*
 * Keeps the mails in a dictionary for access by ID and in a list for sorted access. Both hold the
 * same MailInfo objects, so a status changed through the dictionary also shows in the list.
 * UpdateMailInfo rebuilds both, while ChangeMailStatus, ChangeTimeOut and Remove ignore unknown
 * IDs.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>The player's mails, as in the latest list from the server.</summary>
public sealed class MailData : IData
{
    /// <summary>Name of the sender. All mails are sent by the system.</summary>
    const string SenderName = "#系统邮件";

    public Dictionary<uint, MailInfo> MailInfoDict { get; } = [];

    /// <summary>The mails, newest first.</summary>
    public List<MailInfo> SystemMailInfoList { get; } = [];

    public void UpdateMailInfo(PBList<Mail> mails)
    {
        MailInfoDict.Clear();
        var now = (ulong)DayTimeManager.GetServerTimeSeconds();
        // The end time itself counts as expired: with Exipire 1000, a mail is timed out at 1000
        // but not at 999.
        for (var i = 0; i < mails.Count; i++)
            MailInfoDict[mails[i].Mailid] = new MailInfo(mails[i], SenderName) { IsTimeOut = now >= mails[i].Exipire };
        SystemMailInfoList.Clear();
        // Filling the list from the dictionary gives a repeated ID a single entry, that of its
        // last mail.
        SystemMailInfoList.AddRange(MailInfoDict.Values);
        SortMailInfo();
    }

    public void SortMailInfo() => SystemMailInfoList.Sort(static (a, b) => b.SendTime.CompareTo(a.SendTime));

    public void ChangeMailStatus(uint mailId, MailStatus status)
    {
        if (MailInfoDict.TryGetValue(mailId, out var mail))
            mail.MailStatus = status;
    }

    public void ChangeTimeOut(uint mailId, bool isTimeOut)
    {
        if (MailInfoDict.TryGetValue(mailId, out var mail))
            mail.IsTimeOut = isTimeOut;
    }

    public void Remove(uint mailId)
    {
        // The list has no key, so the object from the dictionary identifies the entry to remove.
        if (MailInfoDict.Remove(mailId, out var mail))
            SystemMailInfoList.Remove(mail);
    }

    protected override void OnDispose()
    {
        MailInfoDict.Clear();
        SystemMailInfoList.Clear();
    }
}
