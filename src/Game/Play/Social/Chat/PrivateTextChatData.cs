namespace Veyra.Play.Social.Chat;

/// <summary>A private conversation.</summary>
public sealed class PrivateTextChatData
{
    readonly HashSet<ulong> known = [];

    /// <summary>The conversation partner. Its fields are empty until the server has sent them.</summary>
    public UserBaseData RoleInfo { get; internal set; } = new();

    public List<ChatMessageData> ChatMessages { get; } = [];

    public ulong ExtraId { get; init; }

    /// <summary>Time of the latest message that the player has read.</summary>
    internal ulong ReadStamp { get; set; }

    public bool InOnline => RoleInfo.LogicServerUnique != 0;

    public bool IsHaveUnReadMsg => ChatMessages.Exists(IsUnread);

    public bool IsUnread(ChatMessageData message) => message.TimeStamp > ReadStamp && !message.IsOwn;

    /// <summary>Adds a message. Returns false if it is known already.</summary>
    internal bool Add(ChatMessageData message)
    {
        if (!known.Add(message.MsgId))
            return false;
        ChatMessages.Add(message);
        return true;
    }
}
