using System.Globalization;
using Veyra.Protocol;

namespace Veyra.Play.Social.Chat;

/// What the player says. He reads his own lines when the server tells them, as all others do.
public sealed class TextChatOperation : StoreOperation<TextChatData>
{
    /// Sorts Chinese names by their sound.
    static readonly CompareInfo bySound = CultureInfo.GetCultureInfo("zh-CN").CompareInfo;

    public void UpdateNetData(ChatChannelNtf message) => data.UpdateNetData(message);

    public void UpdateNetData(ChatMsgNtf message) => data.UpdateNetData(message);

    public void ClearWorldMsg() => data.WorldChannelMsgList.Clear();

    public bool IsHaveUnReadMsg() => data.IsHaveUnReadMsg;

    /// Who is there and has written comes first; then who is there, who has written, and the others.
    public void SortAllRole()
    {
        data.AllPrivateChatRoleIdToShow.Clear();
        data.AllPrivateChatRoleIdToShow.AddRange(data.AllPrivateChatDic
            .OrderBy(static entry => (entry.Value.InOnline ? 0 : 2) + (entry.Value.IsHaveUnReadMsg ? 0 : 1))
            .ThenBy(static entry => entry.Value.RoleInfo.RoleName ?? "", Comparer<string>.Create(bySound.Compare))
            .Select(static entry => entry.Key));
    }

    /// One can write to all whom one follows.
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

    /// The server says then up to where.
    public void ReadPlayerMsg(ulong roleId)
    {
        if (data.AllPrivateChatDic.TryGetValue(roleId, out var chat) && chat.IsHaveUnReadMsg)
            NetCmd.ReadChatChannel(new ReadChatChannelReq { Channel = KeyOf(roleId), RoleId = roleId });
    }

    /// Who is asked something between the two of them doesn't answer it before everybody.
    public async Task Open()
    {
        var panel = await UIManager.Open<ChatPanel>();
        if (data.IsHaveUnReadMsg)
            panel?.OnSelectTab(TextChatData.PRIVATE_CHANNEL);
    }

    /// Opens the chat where one writes to him.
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
