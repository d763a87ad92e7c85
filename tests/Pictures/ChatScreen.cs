/*
 * Fills the chat with messages and takes two pictures of it, one below the other. Open prepares
 * the public chat, and Take adds the private conversation once the first picture is done.
 */
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>The chat with everybody, and a private conversation.</summary>
public class ChatScreen : GamePicture
{
    protected override async Task Open()
    {
        await Talk.Begin();
        Talk.SayToAll(2, "Anybody up for a swim? The water is warm today.");
        Talk.SayToAll(4, "<b>Me!</b> #关注");
        Talk.SayToAll(Talk.Self, "Wait for me at the quay, I'm coming down the avenue and will be there in two min");
        Talk.SayTo(3, 3, "Did you find your hat?");
        await UIManager.Open<ChatPanel>();
    }

    protected override Picture Take()
    {
        // Comes first, so the private messages below can't show in the picture of the public chat.
        var around = base.Take();
        UIManager.TryGetPanel<ChatPanel>(PanelEnum.Chat, out var panel);
        Talk.SayTo(2, 2, "Psst! There is a secret place behind the warehouse.");
        Talk.SayTo(2, Talk.Self, "Show me.");
        // The tab is chosen before the player whose conversation it shows.
        panel!.OnSelectTab(TextChatData.PRIVATE_CHANNEL);
        panel.OnSelectPlayer(2);
        Stage.Pass(0.5f);
        return Sheet.Of([around, Graphics.Read()], 1);
    }
}
