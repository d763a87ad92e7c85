namespace Veyra.Play.Social.Chat;

/// A conversation with somebody.
public sealed class PrivateTextChatData
{
    readonly HashSet<ulong> known = [];

    /// Unknown until the server has named him.
    public UserBaseData RoleInfo { get; internal set; } = new();

    public List<ChatMessageData> ChatMessages { get; } = [];

    public ulong ExtraId { get; init; }

    /// What came later, the player hasn't read yet.
    internal ulong ReadStamp { get; set; }

    public bool InOnline => RoleInfo.LogicServerUnique != 0;

    public bool IsHaveUnReadMsg => ChatMessages.Exists(IsUnread);

    public bool IsUnread(ChatMessageData message) => message.TimeStamp > ReadStamp && !message.IsOwn;

    /// False for a line that is there already.
    internal bool Add(ChatMessageData message)
    {
        if (!known.Add(message.MsgId))
            return false;
        ChatMessages.Add(message);
        return true;
    }
}
