namespace Veyra.Play.Social.Chat;

/// <summary>A message that the player has written.</summary>
public sealed class ChatPlayerRightWidget : UIWidget<ChatPlayerRightWidgetView>
{
    public void Init(ChatMessageData message)
    {
        View.nameLabel.Written = DataManager.Player?.Name ?? "";
        View.chatLabel.Written = message.Message;
        View.maleImage.IsShown = DataManager.Player?.Gender == 1;
        View.femaleImage.IsShown = DataManager.Player?.Gender == 2;
        View.offlineImage.IsShown = false;
    }
}
