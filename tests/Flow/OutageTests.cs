using Engine.Assets;
using Veyra.Protocol;

namespace FlowTests;

public class OutageTests
{
    /// <summary>
    /// The server is down whenever the game needs it. Each time the player reads that in plain words, and can try again once the server is
    /// back.
    /// </summary>
    [Fact]
    public void A_request_without_an_answer_can_be_repeated()
    {
        const string down = "The server isn't responding.";
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        server.Stop();
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));

        game.GoOnUntil(() => game.Message != null);
        Assert.Equal($"Couldn't check for a new version.\n{down}", game.Message);
        server.StartAgain();
        game.Press("btn-action3");

        game.GoOnUntil(() => PlayedGame.IsSeen("btn-login"));
        server.Stop();
        game.GoOnUntil(() => game.Message != null);
        Assert.Equal(down, game.Message);
        server.StartAgain();
        game.Press("btn-action3");

        game.GoOnUntil(() => PlayedGame.IsSeen("btn-continue"), upTo: "btn-continue");
        server.Stop();
        game.RestUntil(static () => !NetManager.IsConnected);
        // The login button may be visible until the game knows that the player has an account. Pressing it would create a new one.
        game.RestUntil(() =>
        {
            game.Press("btn-continue");
            return game.Message != null;
        });
        Assert.Equal(down, game.Message);
        server.StartAgain();
        game.Press("btn-action3");

        game.GoOnUntil(() => PlayedGame.IsPlaying);
    }
}
