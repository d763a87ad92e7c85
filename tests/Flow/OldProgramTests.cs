/*
 * Checks that a game below the server's oldest version code names the latest version and quits
 * when the player presses the button.
 */
using Engine.Assets;
using Veyra.Protocol;

namespace FlowTests;

public class OldProgramTests
{
    [Fact]
    public void A_program_that_is_too_old_reports_it_and_ends()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        server.Say("""{ "LatestVersion": "2.1", "LatestVersionCode": 7, "OldestVersionCode": 5 }""");
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => game.Message != null);
        Assert.Contains("2.1", game.Message);
        game.Press("btn-action1");
        // The game gets one step to act on the press.
        game.Step();
        Assert.True(GameLoop.Current.IsQuitting);
    }
}
