namespace Veyra.Play.Social.Mailbox;

/// <summary>Events about changes in the mailbox.</summary>
public static class MailEvents
{
    public static readonly Event<bool> UpdateMailRedDot = new("UpdateMailRedDot");
}
