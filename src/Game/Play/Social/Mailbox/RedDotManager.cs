using Veyra.Protocol;

namespace Veyra.Play.Social.Mailbox;

/// Whether there is something new that he hasn't looked at.
public static class RedDotManager
{
    public static bool MailRedDot { get; private set; }

    public static void SetMailRedDot(bool isShown)
    {
        MailRedDot = isShown;
        EventManager.SendEvent(MailEvents.UpdateMailRedDot, isShown);
    }

    /// The server's word.
    internal static void OnMailboxState(NotifyMailboxState state)
    {
        SetMailRedDot(state.HasReddot);
        if (LaunchManager.GetCurrentState() is Shutdown)
            TellOfLetter();
    }

    /// Where he can read it. On his way into the city he can't.
    internal static void TellOfLetter()
    {
        if (!MailRedDot)
            return;
        AudioManager.PlayMessageSound();
        MuiUtil.ShowNotification("#新信提示", true);
    }
}
