using Veyra.Protocol;

namespace Veyra.Play.Social.Chat;

/// What has been said: to all around, and between the player and others.
public sealed class TextChatData : StoreData
{
    public const int WORLD_MSG_MAX_LIMIT = 99, WORLD_CHANNEL_LIMIT_COUNT = 50, PRIVATE_CHANNEL_LIMIT_COUNT = 100;

    /// Tabs of the chat.
    public const int WORLD_CHANNEL = 1, PRIVATE_CHANNEL = 3;

    /// By role: all who were named around the player.
    public Dictionary<ulong, UserBaseData> RoleIdToWorldChannelPeopleDic { get; } = [];

    /// The oldest first.
    public List<ChatMessageData> WorldChannelMsgList { get; } = [];

    /// By the role of the other.
    public Dictionary<ulong, PrivateTextChatData> AllPrivateChatDic { get; } = [];

    /// In the order of the list.
    public List<ulong> AllPrivateChatRoleIdToShow { get; } = [];

    /// That of the scene, as the server calls it.
    public ChatChannelKeyProto WorldChannel { get; } = new();

    /// The last line over the running game. It is no news when the server tells it again, as it does in each place.
    public ulong LatestShown { get; set; }

    public bool IsHaveUnReadMsg => AllPrivateChatDic.Values.Any(static chat => chat.IsHaveUnReadMsg);

    /// Around the player he may be known better.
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

    /// The one with him, which begins now if there was none.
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

    /// The one who isn't the other is the player himself: he has read so far.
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
