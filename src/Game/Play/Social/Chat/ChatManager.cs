using Veyra.Protocol;

namespace Veyra.Play.Social.Chat;

/// <summary>Requests earlier chat messages in each scene, and opens the chat when its key is pressed.</summary>
public sealed class ChatManager : BaseManager<ChatManager>
{
    /// <summary>Seconds after a cut scene during which the chat's key is ignored, because the same key skips the cut scene.</summary>
    const double AfterFilm = 0.8;

    /// <summary>Whether private conversations were requested since the login.</summary>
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
        // The key opens the chat only during play: at the title, it continues into the city.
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
