namespace Veyra.Play.Social.Chat;

/// <summary>A private conversation in the list, with its latest message.</summary>
public sealed class ChatTabPlayerListItemWidget : UIWidget<ChatTabPlayerListItemWidgetView>
{
    ulong roleId;
    Action<ulong>? select;

    PrivateTextChatData Chat => StoreManager.TextChat.Data.AllPrivateChatDic[roleId];

    public void Init(ulong roleId, Action<ulong> onSelectPlayer)
    {
        this.roleId = roleId;
        select = onSelectPlayer;
        SetMsg(Chat.ChatMessages.LastOrDefault()?.Message ?? "");
        SetSelected(false);
        UpdateRedDot();
        UpdateOnlineStatus();
    }

    public void SetSelected(bool isSelected) => View.chatTabPlayerButton.selected = isSelected;

    public void SetMsg(string text) => View.chatLabel.Written = text;

    public void UpdateRedDot()
    {
        if (StoreManager.TextChat.Data.AllPrivateChatDic.ContainsKey(roleId))
            View.guideDotGroup.IsShown = Chat.IsHaveUnReadMsg;
    }

    protected override Task OnCreate()
    {
        View.chatTabPlayerButton.onClick += () => select?.Invoke(roleId);
        Listen(ChatEvents.UpdateChatRedDot, UpdateRedDot);
        Listen(ChatEvents.UpdateChatOnlineStatus, UpdateOnlineStatus);
        return Task.CompletedTask;
    }

    /// <summary>Updates name and status. The server sometimes sends the name later than the first message.</summary>
    void UpdateOnlineStatus()
    {
        if (!StoreManager.TextChat.Data.AllPrivateChatDic.TryGetValue(roleId, out var chat))
            return;
        View.nameLabel.Written = chat.RoleInfo.RoleName ?? "";
        View.maleImage.IsShown = chat.RoleInfo.Gender == 1;
        View.femaleImage.IsShown = chat.RoleInfo.Gender == 2;
        View.onlineImage.IsShown = chat.InOnline;
        View.offlineImage.IsShown = !chat.InOnline;
    }
}
