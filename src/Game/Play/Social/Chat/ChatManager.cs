using Veyra.Protocol;

namespace Veyra.Play.Social.Chat;

/// Asks for what was said before, in each place anew, and opens the chat by its key.
public sealed class ChatManager : BaseManager<ChatManager>
{
    /// Seconds after a film: who wanted to skip its end with this key doesn't want to write.
    const double AfterFilm = 0.8;

    /// Conversations stay the same until somebody else plays.
    bool hasConversations;
    double opensFrom;

    static TextChatOperation Chat => StoreManager.TextChat.Op;

    protected override Task OnInit()
    {
        Listen(LogicCmd.ChatChannelNtf, static message => Chat.UpdateNetData(message));
        Listen(LogicCmd.ChatMsgNtf, static message => Chat.UpdateNetData(message));
        Listen(PlaceEvents.EnterScene, OnEnterScene);
        Listen(SceneCmd.TeleportToPointNtf, static _ => AskForWorld());
        Listen(ConnectionEvents.LogoutSuccess, OnLogout);
        Listen(MissionEvents.CutSceneEnd, () => opensFrom = Time.Now + AfterFilm);
        // At the title the same key leads into the city.
        ListenInput(InputEventId.ChatEnter, () =>
        {
            if (Define.isPlaying && Time.Now >= opensFrom)
                Chat.Open().Forget();
        });
        return Task.CompletedTask;
    }

    void OnEnterScene(EnterSceneRes scene)
    {
        AskForWorld();
        if (!hasConversations)
            NetCmd.GetPrivateChatChannel(new GetPrivateChatChannelReq { Channel = new() { Channel = ChatChannelTypeProto.Private } });
        hasConversations = true;
    }

    void OnLogout()
    {
        hasConversations = false;
        StoreManager.TextChat.Clear();
        StoreManager.Social.Clear();
    }

    static void AskForWorld()
    {
        Chat.ClearWorldMsg();
        EventManager.SendEvent(ChatEvents.ClearChatWindowMsg);
        NetCmd.GetPublicChatChannel(new GetPublicChatChannelReq());
    }
}
