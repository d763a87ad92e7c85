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
        View.maleImage.IsShown = user?.Gender == 1;
        View.femaleImage.IsShown = user?.Gender == 2;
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
        View.onlineImage.IsShown = isOnline;
        View.offlineImage.IsShown = !isOnline;
    }

    void OnClickPlayerAvatar()
    {
        if (user != null)
            clickAvatar?.Invoke(user, View.playerAvatarButton);
    }
}
