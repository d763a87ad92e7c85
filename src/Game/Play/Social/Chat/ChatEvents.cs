namespace Veyra.Play.Social.Chat;

/// <summary>Events about changes in the chat.</summary>
public static class ChatEvents
{
    /// <summary>A message in the world channel, including the player's own.</summary>
    public static readonly Event<ChatMessageData> UpdateWorldChatMsg = new("UpdateWorldChatMsg");

    /// <summary>A private message, with the role id of the conversation partner.</summary>
    public static readonly Event<ulong, ChatMessageData> UpdatePrivateChatMsg = new("UpdatePrivateChatMsg");

    public static readonly Event UpdateChatRedDot = new("UpdateChatRedDot");
    public static readonly Event UpdateChatOnlineStatus = new("UpdateChatOnlineStatus");
    public static readonly Event ClearChatWindowMsg = new("ClearChatWindowMsg");
}
