namespace Veyra.Play.Social.Mailbox;

/// What changes in the mailbox.
public static class MailEvents
{
    public static readonly Event<bool> UpdateMailRedDot = new("UpdateMailRedDot");
}
