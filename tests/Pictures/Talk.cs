/*
 * Plays the server for the chat: instead of a network, messages made here go straight into the
 * managers. Begin must complete first, because it creates those managers, enters the scene as Self
 * and announces one general channel and two private ones. After that SayToAll and SayTo differ
 * only in the channel key they hand to Say, which wraps a single line in the nested message and
 * numbers it.
 */
using PicturesTests.Walking;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>Sends the server's messages about people and chat lines.</summary>
static class Talk
{
    public const ulong Self = 1;

    /// <summary>
    /// The index is the role's id, so the empty entry keeps role 1 at "Leo". A role of 5 or more
    /// throws in User.
    /// </summary>
    static readonly string[] names = ["", "Leo", "Mia 208", "Ann", "Bo with a long name"];

    /// <summary>
    /// Shared by all channels and not reset by Begin, so ids keep rising as long as the process
    /// lives.
    /// </summary>
    static ulong last;

    public static async Task Begin()
    {
        // Functions rather than tasks, so that each manager is complete before the creation of the
        // next one starts.
        foreach (var manager in new Func<Task>[] { static () => NetManager.CreateInstance(), static () => DataManager.CreateInstance(),
            static () => StoreManager.CreateInstance(), static () => DayTimeManager.CreateInstance(),
            static () => ChatManager.CreateInstance() })
            await manager();
        DataManager.EnterScene(new EnterSceneRes
        {
            EntityId = PlayHud.Self,
            SelfInfo = new PlayerDataUpdate
                { EntityId = PlayHud.Self, BaseInfo = new HumanBaseInfo { Id = Self, RoleId = Self, Name = names[Self], Gender = 1 } },
        });
        // Has the same empty key that SayToAll uses, and lists roles 2, 3 and 4 but not Self.
        var around = new ChatChannelInfoProto { ChannelKey = new() };
        for (var role = 2ul; role < 5; role++)
            around.UserList.Add(new ChatUserProto { RoleInfo = User(role, isOnline: true) });
        StoreManager.TextChat.Op.UpdateNetData(new ChatChannelNtf { ChannelList = { around, With(2, true), With(3, false) } });
    }

    public static void SayToAll(ulong role, string text) => Say(new ChatChannelKeyProto(), role, text);

    /// <summary>Adds a line to the private conversation with the other player.</summary>
    public static void SayTo(ulong other, ulong role, string text) =>
        Say(new ChatChannelKeyProto { Channel = ChatChannelTypeProto.Private, UniqueId = other }, role, text);

    static void Say(ChatChannelKeyProto channel, ulong role, string text)
    {
        // Raised before use, so the first line has id 1. The time stamp is the same number, which
        // keeps lines in the order of the calls.
        last++;
        StoreManager.TextChat.Op.UpdateNetData(new ChatMsgNtf { MsgList = { new ChatMsgContainerProto
            { Channel = channel,
                MsgList = { new ChatMessageProto { SenderRoleId = role, Message = text, MsgId = last, TimeStamp = last } } } } });
    }

    static ChatChannelInfoProto With(ulong role, bool isOnline) => new()
    {
        ChannelKey = new ChatChannelKeyProto { Channel = ChatChannelTypeProto.Private, UniqueId = role },
        UserList = { new ChatUserProto { RoleInfo = User(Self, true) }, new ChatUserProto { RoleInfo = User(role, isOnline) } },
    };

    static UserBaseProto User(ulong role, bool isOnline) => new()
        { AccountId = role, RoleId = role, RoleName = names[role], Gender = role == 4 ? 1 : 2, LogicServerUnique = isOnline ? 1u : 0 };
}
