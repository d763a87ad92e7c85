namespace Veyra.Play.Social.Chat;

/// <summary>Tab for the world channel or the private conversations.</summary>
public sealed class ChatTabWidget : UIWidget<ChatTabWidgetView>
{
    Action<int>? select;
    int tabId;

    public void Init(int tabId, string text, string sign, Action<int> onSelectTab)
    {
        this.tabId = tabId;
        select = onSelectTab;
        View.chatTabLabelPro.value = text;
        View.chatTabImage.AddClass(sign);
        UpdateRedDot();
    }

    public void SetSelected(bool isSelected) => View.chatTabButton.selected = isSelected;

    protected override Task OnCreate()
    {
        View.chatTabButton.onClick += () => select?.Invoke(tabId);
        Listen(ChatEvents.UpdateChatRedDot, UpdateRedDot);
        Listen(ChatEvents.UpdatePrivateChatMsg, (_, _) => UpdateRedDot());
        return Task.CompletedTask;
    }

    void UpdateRedDot() => View.guideDotGroup.IsShown = tabId == TextChatData.PRIVATE_CHANNEL && StoreManager.TextChat.Data.IsHaveUnReadMsg;
}
