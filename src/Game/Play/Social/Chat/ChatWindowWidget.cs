namespace Veyra.Play.Social.Chat;

/// <summary>Shows the latest chat message during the game, for a few seconds. A click opens the chat.</summary>
public sealed class ChatWindowWidget : UIWidget<ChatWindowWidgetView>
{
    const double ShownFor = 12;

    static readonly Color toAll = new(173 / 255f, 188 / 255f, 210 / 255f), toOne = new(210 / 255f, 173 / 255f, 195 / 255f);

    double hideAt;

    protected override Task OnCreate()
    {
        Listen(ChatEvents.UpdateWorldChatMsg, UpdateWorldChatMsg);
        Listen(ChatEvents.UpdatePrivateChatMsg, UpdatePrivateChatMsg);
        Listen(ChatEvents.UpdateChatRedDot, UpdateRedDot);
        Listen(ChatEvents.ClearChatWindowMsg, ClearChatWindowMsg);
        View.chatWindowButton.onClick += static () => StoreManager.TextChat.Op.Open().Forget();
        View.logMessageLabelPro.RichText = true;
        ClearChatWindowMsg();
        UpdateRedDot();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (hideAt == 0 || Time.UnscaledNow < hideAt)
            return;
        ClearChatWindowMsg();
        UpdateRedDot();
    }

    /// <summary>Whether a message is new. In each scene the server repeats earlier messages, which must not appear again.</summary>
    static bool IsNew(ChatMessageData message) => message.MsgId > StoreManager.TextChat.Data.LatestShown
        && (long)message.TimeStamp > DayTimeManager.GetServerTimeStamp() - ShownFor * 1000;

    void UpdateWorldChatMsg(ChatMessageData message)
    {
        if (IsNew(message))
            Show("#[世界]", toAll, message, StoreManager.TextChat.Data.RoleIdToWorldChannelPeopleDic.GetValueOrDefault(message.SenderRoleId));
    }

    void UpdatePrivateChatMsg(ulong roleId, ChatMessageData message)
    {
        var chat = StoreManager.TextChat.Data.AllPrivateChatDic[roleId];
        if (IsNew(message) || chat.IsUnread(message))
            Show("#[私密]", toOne, message, chat.RoleInfo);
        UpdateRedDot();
    }

    void Show(string channel, Color color, ChatMessageData message, UserBaseData? sender)
    {
        View.logTagLabelPro.value = channel;
        View.logTagLabelPro.Style.Color = color;
        var name = message.IsOwn ? DataManager.Player?.Name : sender?.RoleName;
        View.logMessageLabelPro.value = $"<color=#18CADE>{Written(name)}：</color>{Written(message.Message)}";
        RootElement!.IsShown = true;
        hideAt = Time.UnscaledNow + ShownFor;
        StoreManager.TextChat.Data.LatestShown = Math.Max(StoreManager.TextChat.Data.LatestShown, message.MsgId);
    }

    /// <summary>Marks unread private messages. If no message is shown, for example in a new scene, the last unread one appears.</summary>
    void UpdateRedDot()
    {
        var chat = StoreManager.TextChat.Data.AllPrivateChatDic.Values.Where(static chat => chat.IsHaveUnReadMsg)
            .MaxBy(static chat => chat.ChatMessages.FindLast(chat.IsUnread)!.TimeStamp);
        View.guideDotGroup.IsShown = chat != null;
        if (chat != null && hideAt == 0)
            Show("#[私密]", toOne, chat.ChatMessages.FindLast(chat.IsUnread)!, chat.RoleInfo);
    }

    void ClearChatWindowMsg()
    {
        View.logTagLabelPro.value = "";
        View.logMessageLabelPro.value = "";
        hideAt = 0;
        RootElement!.IsShown = false;
    }

    /// <summary>Returns plain text. A zero-width space after each "&lt;" keeps names and messages from being read as colour tags.</summary>
    static string Written(string? text) => (text ?? "").Replace("<", "<\u200b");
}
