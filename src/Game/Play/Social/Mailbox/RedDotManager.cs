using Veyra.Protocol;

namespace Veyra.Play.Social.Mailbox;

/// Whether there is something new that he hasn't looked at.
public static class RedDotManager
{
    /// He hasn't heard of it.
    static bool isNews;

    public static bool MailRedDot { get; private set; }

    public static void SetMailRedDot(bool isShown)
    {
        MailRedDot = isShown;
        EventManager.SendEvent(MailEvents.UpdateMailRedDot, isShown);
    }

    /// Where he can read it. On his way, and from packing for a match until he is back from it, he can't.
    static bool CanRead => LaunchManager.GetCurrentState() is Shutdown && SceneManager.UniverseType is not (SceneTypeEnumProto.Dungeon or SceneTypeEnumProto.Match)
        && StoreManager.MatchInfo.Data.State != MatchStateProto.Ready;

    /// The server's word.
    internal static void OnMailboxState(NotifyMailboxState state)
    {
        SetMailRedDot(state.HasReddot);
        isNews = state.HasReddot;
        TellOfLetter();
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
