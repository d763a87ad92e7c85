/*
 * Plays until the player is in the world, has the server judge him, and follows him back to the
 * title, where a message waits and the connection is gone.
 */
using Engine.Assets;
using Veyra.Protocol;

namespace FlowTests;

public class VerdictTests
{
    [Fact]
    public void A_player_who_may_no_longer_play_reads_why_at_the_title()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        server.Judge("""{ "1": 1000 }""");
        game.GoOnUntil(() => game.Message?.StartsWith("Check your identity details") == true, upTo: "btn-login");
        Assert.False(NetManager.IsConnected);
        // Lifted before the press, so that the next login succeeds.
        server.Judge("{}");
        game.Press("btn-action1");
        game.GoOnUntil(() => PlayedGame.IsPlaying);
    }
}
