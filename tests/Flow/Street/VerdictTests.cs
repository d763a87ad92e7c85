/*
 * Takes a playing player back to the login, has the server judge him, and checks that he waits at
 * the title, disconnected, until the verdict is lifted.
 */
using Veyra.Protocol;

namespace FlowTests.Street;

public class VerdictTests
{
    /// <summary>The first answer is the login page of a public network. The game asks again.</summary>
    [Fact]
    public void A_player_who_may_no_longer_play_reads_why_at_the_title() => SharedGame.Play((game, server) =>
    {
        var line = SharedGame.Line;
        var answers = 0;
        // The count rises only for compliance requests, so just the first of them gets the page.
        line.ChangeText = (path, answer) => path.Contains("compliance") && answers++ == 0 ? "<html>Welcome!</html>" : answer;
        LaunchManager.Leave();
        game.GoOnUntil(() => PlayedGame.IsPlaying && answers > 0);
        server.Judge("""{ "1": 1000 }""");
        game.GoOnUntil(() => game.Message?.StartsWith("Check your identity details") == true, upTo: "btn-login");
        Assert.False(NetManager.IsConnected);
        server.Judge("{}");
        game.Press("btn-action1");
        game.GoOnUntil(() => PlayedGame.IsPlaying);
    });
}
