/*
 * Sends one player out of the city three times by handing LoginManager a push message, then lets
 * him log out through the menu. AssertAtLogin ends each round, and the next round starts by
 * playing on from the login into the city.
 */
using Engine.Assets;
using Veyra.Protocol;

namespace FlowTests;

public class FarewellTests
{
    /// <summary>
    /// An empty Content means that the expected words depend on the type alone, while the kick must
    /// show its own Content.
    /// </summary>
    static readonly (PushSystemMessageType Type, string Content, string Words)[] reasons =
    [
        (PushSystemMessageType.OtherLogin, "", "Your account was used to log in on another device."),
        (PushSystemMessageType.Kick, "No racing on pavements.", "No racing on pavements."),
        (PushSystemMessageType.ServerMaintenance, "", "The server is down for maintenance."),
    ];

    /// <summary>A player who is sent out of the city must read the reason, return to the title, and be able to log in again.</summary>
    [Fact]
    public void A_player_sent_out_of_the_city_returns_to_the_login()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        server.Say("""{ "Marquee": "Party at the plaza!" }""");
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        foreach (var (type, content, words) in reasons)
        {
            game.GoOnUntil(() => PlayedGame.IsPlaying);
            // The marquee has to be on screen first, otherwise its absence in AssertAtLogin would
            // prove nothing.
            game.RestUntil(static () => PlayedGame.IsRead("Party at the plaza!"));
            LoginManager.HandlePushSystemData(new PushSystemMessageProto { MessageType = type, MessageContent = content });
            game.GoOnUntil(() => game.Message != null);
            Assert.Contains(words, game.Message);
            game.Press("btn-confirm");
            AssertAtLogin();
        }

        game.GoOnUntil(() => PlayedGame.IsSeen("btn-logOut"), upTo: "btn-continue");
        game.Press("btn-logOut");
        game.RestUntil(() => game.Message != null);
        Assert.True(PlayedGame.Press("btn-action3", "OK"));
        AssertAtLogin();

        void AssertAtLogin()
        {
            // The state and the button are awaited together, because the checks below need the
            // login to be both reached and visible.
            game.RestUntil(() => LaunchManager.GetCurrentState() is WaitingLogin && PlayedGame.IsSeen("btn-login"));
            Assert.Null(LoginManager.CheckHasLoginInfo());
            Assert.False(PlayedGame.IsRead("Party at the plaza!"));
        }
    }
}
