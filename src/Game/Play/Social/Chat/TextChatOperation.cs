using System.Globalization;
using Veyra.Protocol;

namespace Veyra.Play.Social.Chat;

/// <summary>Sends chat messages. The player's own messages also appear only when the server sends them back.</summary>
public sealed class TextChatOperation : StoreOperation<TextChatData>
{
    /// <summary>Compares names by the rules for Chinese, which sort characters by their pronunciation.</summary>
    static readonly CompareInfo bySound = CultureInfo.GetCultureInfo("zh-CN").CompareInfo;

    public void UpdateNetData(ChatChannelNtf message) => data.UpdateNetData(message);

    public void UpdateNetData(ChatMsgNtf message) => data.UpdateNetData(message);

    public void ClearWorldMsg() => data.WorldChannelMsgList.Clear();

    public bool IsHaveUnReadMsg() => data.IsHaveUnReadMsg;

    /// <summary>Sorts the conversations: partners who are online come first, and among equals those with unread messages.</summary>
    public void SortAllRole()
    {
        data.AllPrivateChatRoleIdToShow.Clear();
        data.AllPrivateChatRoleIdToShow.AddRange(data.AllPrivateChatDic
            .OrderBy(static entry => (entry.Value.InOnline ? 0 : 2) + (entry.Value.IsHaveUnReadMsg ? 0 : 1))
            .ThenBy(static entry => entry.Value.RoleInfo.RoleName ?? "", Comparer<string>.Create(bySound.Compare))
            .Select(static entry => entry.Key));
    }

    /// <summary>Adds conversations with all players whom the player follows.</summary>
    public async Task RequireFollowedPlayer()
    {
        var answer = await NetCmd.GetFollowList(new NullReq());
        if (!answer.IsOk())
            return;
        foreach (var followed in answer.Data.FollowList)
            if (followed.UserBase is { } user && !data.AllPrivateChatDic.ContainsKey(user.RoleId))
                data.AllPrivateChatDic[user.RoleId] = new PrivateTextChatData { RoleInfo = TextChatData.Copy(user) };
    }

    public void SendWorldMsg(string text) => NetCmd.SendChatMsg(new SendChatMsgReq { Channel = data.WorldChannel, Message = text });

    public void SendPrivateMsg(string text, ulong roleId) =>
        NetCmd.SendChatMsg(new SendChatMsgReq { Channel = KeyOf(roleId), Message = text });

    /// <summary>
    /// Tells the server that the player has read the conversation. The server answers with the time up to which it counts as read.
    /// </summary>
    public void ReadPlayerMsg(ulong roleId)
    {
        if (data.AllPrivateChatDic.TryGetValue(roleId, out var chat) && chat.IsHaveUnReadMsg)
            NetCmd.ReadChatChannel(new ReadChatChannelReq { Channel = KeyOf(roleId), RoleId = roleId });
    }

    /// <summary>
    /// Opens the chat. If there are unread private messages, it opens on these, so that the player doesn't answer them in the world channel
    /// by mistake.
    /// </summary>
    public async Task Open()
    {
        var panel = await UIManager.Open<ChatPanel>();
        if (data.IsHaveUnReadMsg)
            panel?.OnSelectTab(TextChatData.PRIVATE_CHANNEL);
    }

    /// <summary>Opens the chat on the conversation with this player.</summary>
    public async Task PrivateChat(UserBaseData user)
    {
        if (!UIManager.TryGetPanel<ChatPanel>(PanelEnum.Chat, out var panel))
            panel = await UIManager.Open<ChatPanel>();
        if (!data.AllPrivateChatDic.ContainsKey(user.RoleId))
            data.AllPrivateChatDic[user.RoleId] = new PrivateTextChatData { RoleInfo = user };
        if (!data.AllPrivateChatRoleIdToShow.Contains(user.RoleId))
        {
            data.AllPrivateChatRoleIdToShow.Add(user.RoleId);
            panel?.AddPlayer(user.RoleId);
        }
        panel?.OnSelectTab(TextChatData.PRIVATE_CHANNEL);
        panel?.OnSelectPlayer(user.RoleId);
    }

    ChatChannelKeyProto KeyOf(ulong roleId) => new()
    {
        Channel = ChatChannelTypeProto.Private, UniqueId = roleId,
        ExtraId = data.AllPrivateChatDic.TryGetValue(roleId, out var chat) ? chat.ExtraId : 0,
    };
}
