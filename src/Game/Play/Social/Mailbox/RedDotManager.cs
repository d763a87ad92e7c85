using Veyra.Protocol;

namespace Veyra.Play.Social.Mailbox;

/// <summary>Keeps track of unread mail, and notifies the player when he can read it.</summary>
public static class RedDotManager
{
    /// <summary>Whether the player still has to be notified.</summary>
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

    /// <summary>
    /// Hides the notification because a match begins. If there is still unread mail afterwards, the player is notified again.
    /// </summary>
    internal static void GiveWay()
    {
        isNews = MailRedDot;
        MuiUtil.HideNotification();
    }

    internal static void TellOfLetter()
    {
        if (!isNews || !CanRead)
            return;
        isNews = false;
        AudioManager.PlayMessageSound();
        MuiUtil.ShowNotification("#新信提示", true);
    }
}
