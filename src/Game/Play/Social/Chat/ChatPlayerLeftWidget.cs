using Engine.Interface;

namespace Veyra.Play.Social.Chat;

/// <summary>A message from another player. Clicking the picture opens the menu for this player.</summary>
public sealed class ChatPlayerLeftWidget : UIWidget<ChatPlayerLeftWidgetView>
{
    UserBaseData? user;
    Action<UserBaseData, Element>? clickAvatar;

    public void Init(ChatMessageData message, UserBaseData? user, Action<UserBaseData, Element> onClickPlayerAvatar)
    {
        this.user = user;
        clickAvatar = onClickPlayerAvatar;
        View.nameLabel.Written = user?.RoleName ?? "";
        View.chatLabel.Written = message.Message;
        View.maleImage.Style.Display = user?.Gender == 1 ? Display.Flex : Display.None;
        View.femaleImage.Style.Display = user?.Gender == 2 ? Display.Flex : Display.None;
        UpdateOnlineStatus();
    }

    protected override Task OnCreate()
    {
        View.playerAvatarButton.onClick += OnClickPlayerAvatar;
        Listen(ChatEvents.UpdateChatOnlineStatus, UpdateOnlineStatus);
        return Task.CompletedTask;
    }

    void UpdateOnlineStatus()
    {
        var isOnline = user != null && StoreManager.TextChat.Data.InOnline(user.RoleId);
        View.onlineImage.Style.Display = isOnline ? Display.Flex : Display.None;
        View.offlineImage.Style.Display = isOnline ? Display.None : Display.Flex;
    }

    void OnClickPlayerAvatar()
    {
        if (user != null)
            clickAvatar?.Invoke(user, View.playerAvatarButton);
    }
}
