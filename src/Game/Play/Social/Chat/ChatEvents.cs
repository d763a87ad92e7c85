namespace Veyra.Play.Social.Chat;

/// What changes in the chat.
public static class ChatEvents
{
    /// Also the player's own lines come this way.
    public static readonly Event<ChatMessageData> UpdateWorldChatMsg = new("UpdateWorldChatMsg");

    /// With the role of the other.
    public static readonly Event<ulong, ChatMessageData> UpdatePrivateChatMsg = new("UpdatePrivateChatMsg");

    public static readonly Event UpdateChatRedDot = new("UpdateChatRedDot");
    public static readonly Event UpdateChatOnlineStatus = new("UpdateChatOnlineStatus");
    public static readonly Event ClearChatWindowMsg = new("ClearChatWindowMsg");
}
