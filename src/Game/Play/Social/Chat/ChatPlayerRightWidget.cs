using Engine.Interface;

namespace Veyra.Play.Social.Chat;

/// <summary>A message that the player has written.</summary>
public sealed class ChatPlayerRightWidget : UIWidget<ChatPlayerRightWidgetView>
{
    public void Init(ChatMessageData message)
    {
        View.nameLabel.Written = DataManager.Player?.Name ?? "";
        View.chatLabel.Written = message.Message;
        View.maleImage.Style.Display = DataManager.Player?.Gender == 1 ? Display.Flex : Display.None;
        View.femaleImage.Style.Display = DataManager.Player?.Gender == 2 ? Display.Flex : Display.None;
        View.offlineImage.Style.Display = Display.None;
    }
}
