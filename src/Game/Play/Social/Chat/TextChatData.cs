using Veyra.Protocol;

namespace Veyra.Play.Social.Chat;

/// <summary>Messages of the world channel and the private conversations.</summary>
public sealed class TextChatData : StoreData
{
    public const int WORLD_MSG_MAX_LIMIT = 99;

    /// <summary>Maximum length of a line in the world channel, and the number of its lines that the chat shows.</summary>
    public const int WORLD_CHANNEL_LIMIT_COUNT = SocialLimits.PublicLine;

    /// <summary>Maximum length of a private line.</summary>
    public const int PRIVATE_CHANNEL_LIMIT_COUNT = SocialLimits.PrivateLine;

    /// <summary>Id of the chat's tab for the world channel.</summary>
    public const int WORLD_CHANNEL = 1;

    /// <summary>Id of the chat's tab for private conversations.</summary>
    public const int PRIVATE_CHANNEL = 3;

    /// <summary>Players in the world channel, by role id.</summary>
    public Dictionary<ulong, UserBaseData> RoleIdToWorldChannelPeopleDic { get; } = [];

    /// <summary>Messages of the world channel, the oldest first.</summary>
    public List<ChatMessageData> WorldChannelMsgList { get; } = [];

    /// <summary>Private conversations, by the role id of the partner.</summary>
    public Dictionary<ulong, PrivateTextChatData> AllPrivateChatDic { get; } = [];

    /// <summary>Role ids of the conversation partners, in the order of the list.</summary>
    public List<ulong> AllPrivateChatRoleIdToShow { get; } = [];

    /// <summary>The server's key for the world channel of the present scene.</summary>
    public ChatChannelKeyProto WorldChannel { get; } = new();

    /// <summary>
    /// Id of the latest message that was shown during the game. The server repeats messages in each scene, and these must not appear again.
    /// </summary>
    public ulong LatestShown { get; set; }

    public bool IsHaveUnReadMsg => AllPrivateChatDic.Values.Any(static chat => chat.IsHaveUnReadMsg);

    /// <summary>Whether a player is online. The world channel has newer data than private conversations.</summary>
    public bool InOnline(ulong roleId) => RoleIdToWorldChannelPeopleDic.TryGetValue(roleId, out var user) ? user.LogicServerUnique != 0
        : AllPrivateChatDic.TryGetValue(roleId, out var chat) && chat.InOnline;

    internal void UpdateNetData(ChatChannelNtf message)
    {
        foreach (var channel in message.ChannelList)
            if (channel.ChannelKey is { Channel: ChatChannelTypeProto.World } world)
                Describe(channel, world);
            else if (channel.ChannelKey is { Channel: ChatChannelTypeProto.Private } key)
                DescribePrivate(channel, key);
        EventManager.SendEvent(ChatEvents.UpdateChatRedDot);
        EventManager.SendEvent(ChatEvents.UpdateChatOnlineStatus);
    }

    internal void UpdateNetData(ChatMsgNtf message)
    {
        foreach (var container in message.MsgList)
            if (container.Channel is { Channel: ChatChannelTypeProto.World })
                AddToWorld(container.MsgList);
            else if (container.Channel is { Channel: ChatChannelTypeProto.Private } key)
                AddToPrivate(Find(key), key.UniqueId, container.MsgList);
    }

    /// <summary>Returns the conversation for a channel, and creates it if necessary.</summary>
    internal PrivateTextChatData Find(ChatChannelKeyProto key)
    {
        if (!AllPrivateChatDic.TryGetValue(key.UniqueId, out var chat))
            AllPrivateChatDic[key.UniqueId] = chat = new PrivateTextChatData { ExtraId = key.ExtraId };
        return chat;
    }

    public override void Clear()
    {
        RoleIdToWorldChannelPeopleDic.Clear();
        WorldChannelMsgList.Clear();
        AllPrivateChatDic.Clear();
        AllPrivateChatRoleIdToShow.Clear();
        WorldChannel.Clear();
        LatestShown = 0;
    }

    void Describe(ChatChannelInfoProto channel, ChatChannelKeyProto key)
    {
        WorldChannel.CloneFrom(key);
        foreach (var user in channel.UserList)
            if (user.RoleInfo is { } role)
                RoleIdToWorldChannelPeopleDic[role.RoleId] = Copy(role);
    }

    /// <summary>
    /// Updates a private conversation. Its two users are the partner and the player; the player's entry tells how far he has read.
    /// </summary>
    void DescribePrivate(ChatChannelInfoProto channel, ChatChannelKeyProto key)
    {
        var chat = Find(key);
        foreach (var user in channel.UserList)
            if (user.RoleInfo?.RoleId == key.UniqueId)
                chat.RoleInfo = Copy(user.RoleInfo);
            else
                chat.ReadStamp = user.ReadStamp;
    }

    void AddToWorld(PBList<ChatMessageProto> messages)
    {
        foreach (var message in messages)
        {
            if (WorldChannelMsgList.Exists(known => known.MsgId == message.MsgId))
                continue;
            var line = new ChatMessageData(message);
            WorldChannelMsgList.Add(line);
            if (WorldChannelMsgList.Count > WORLD_MSG_MAX_LIMIT)
                WorldChannelMsgList.RemoveAt(0);
            EventManager.SendEvent(ChatEvents.UpdateWorldChatMsg, line);
        }
    }

    static void AddToPrivate(PrivateTextChatData chat, ulong roleId, PBList<ChatMessageProto> messages)
    {
        foreach (var message in messages)
            if (new ChatMessageData(message) is var line && chat.Add(line))
            {
                if (chat.IsUnread(line))
                    AudioManager.PlayMessageSound();
                EventManager.SendEvent(ChatEvents.UpdatePrivateChatMsg, roleId, line);
            }
    }

    internal static UserBaseData Copy(UserBaseProto user)
    {
        var copy = new UserBaseData();
        copy.InitData(user);
        return copy;
    }
}
