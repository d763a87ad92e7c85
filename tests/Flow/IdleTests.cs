using Engine.Assets;
using Veyra.NetModule;

namespace FlowTests;

public class IdleTests
{
    /// The server closes a line on which nobody speaks. Before he has a role, there is no city to come back to.
    [Fact]
    public void Who_rests_at_the_title_is_still_let_into_the_city()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => PlayedGame.IsSeen("btn-continue"));

        server.Stop();
        game.RestUntil(() => NetManager._isDisconnected);
        server.StartAgain();
        game.RestUntil(() => NetManager.IsConnected && !NetManager._isDisconnected);
        game.Run(seconds: 3);
        Assert.True(NetManager.IsConnected);
        game.GoOnUntil(() => PlayedGame.IsPlaying);
    }
}
