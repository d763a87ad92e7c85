using Veyra.Protocol;

namespace Veyra.Play.Social.Mailbox;

/// <summary>Keeps track of unread mail, and notifies the player when he can read it.</summary>
public static class RedDotManager
{
    /// <summary>Whether the server has reported unread mail since the last check for letters that are new to the player.</summary>
    static bool isNews;

    public static bool MailRedDot { get; private set; }

    public static void SetMailRedDot(bool isShown)
    {
        MailRedDot = isShown;
        EventManager.SendEvent(MailEvents.UpdateMailRedDot, isShown);
    }

    /// <summary>
    /// Whether the player can open the mailbox now. That isn't possible while a scene loads, nor from the preparation of a match until its
    /// end.
    /// </summary>
    static bool CanRead => LaunchManager.GetCurrentState() is Shutdown
        && SceneManager.UniverseType is not (SceneTypeEnumProto.Dungeon or SceneTypeEnumProto.Match)
        && StoreManager.MatchInfo.Data.State != MatchStateProto.Ready;

    /// <summary>Handles the server's message about unread mail.</summary>
    internal static void OnMailboxState(NotifyMailboxState state)
    {
        SetMailRedDot(state.HasReddot);
        isNews = state.HasReddot;
        TellOfLetter();
    }

    /// <summary>Hides the notification because a match begins. The badge on the phone still shows that there is unread mail.</summary>
    internal static void GiveWay() => MuiUtil.HideNotification();

    internal static void TellOfLetter()
    {
        if (isNews && CanRead)
            TellOfNewLetter().Forget();
    }

    /// <summary>
    /// Notifies the player once of each letter. The server reports unread mail again whenever the player enters a scene or reconnects, so
    /// the time of the latest letter that he was notified of is kept.
    /// </summary>
    static async Task TellOfNewLetter()
    {
        isNews = false;
        var answer = await NetCmd.GetAllMails(new MailBoxReq());
        if (!answer.IsOk())
            return;
        var known = $"LatestLetter_{RoleManager.Role?.AvatarId}";
        var latest = answer.Data.Mails.Select(static mail => new MailInfo(mail, ""))
            .Where(static mail => mail.MailStatus == MailStatus.Unread).Select(static mail => mail.SendTime).DefaultIfEmpty().Max();
        if (ulong.TryParse(Preferences.GetString(known, "0"), out var last) && latest <= last)
            return;
        isNews = !CanRead;
        if (isNews)
            return;
        Preferences.SetString(known, $"{latest}");
        AudioManager.PlayMessageSound();
        MuiUtil.ShowNotification("#新信提示", true);
    }
}
