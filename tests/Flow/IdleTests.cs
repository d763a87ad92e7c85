using Engine.Assets;
using Veyra.Protocol;

namespace FlowTests;

public class IdleTests
{
    /// <summary>The connection may break while the player is idle. The game must log in again when he continues.</summary>
    [Fact]
    public void A_player_who_was_idle_at_the_title_can_still_enter_the_city()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => PlayedGame.IsSeen("btn-continue"), upTo: "btn-continue");

        server.Stop();
        game.RestUntil(() => !NetManager.IsConnected);
        game.Run(seconds: 3);
        server.StartAgain();
        game.GoOnUntil(() => PlayedGame.IsPlaying);
    }
}
