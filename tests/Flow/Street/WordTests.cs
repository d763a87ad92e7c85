using Veyra.Protocol;

namespace FlowTests.Street;

public class WordTests
{
    /// <summary>
    /// The server sends the player away, first at the title and then while the city loads; it stops answering; it tells the game late which
    /// scene to load, and in the end not at all.
    /// </summary>
    [Fact]
    public void The_game_handles_the_servers_messages_during_the_login() => SharedGame.Play((game, server) =>
    {
        var line = SharedGame.Line;
        LaunchManager.Leave();
        game.GoOnUntil(() => PlayedGame.IsSeen("btn-continue"), upTo: "btn-continue");
        SendAway("Somebody else plays with your account.");
        game.GoOnUntil(() => LaunchManager.GetCurrentState() is LoadScene);
        SendAway("No pets in the city.");

        // Depending on how far the player has got, the game asks to enter or to return.
        line.Change = static (header, body) => LogicCmd.TmpFirstEnterScene.Is(header) || LogicCmd.ReturnNowScene.Is(header) ? null : body;
        Assert.False(game.GoOnToMessage(out var message));
        Assert.Contains("The server isn't responding.", message);
        game.Press("btn-action3");

        byte[]? scene = null;
        line.Change = (header, body) =>
        {
            if (!GatewayCmd.EnterGame.Is(header))
                return body;
            scene = body;
            return [];
        };
        game.GoOnUntil(() => scene != null);
        game.Run(seconds: 1);
        Assert.False(PlayedGame.IsPlaying);
        var named = new UserLogicData();
        named.Unmarshal(scene!, 0, scene!.Length);
        line.Say(LogicCmd.UpdateUserLogicData, named);
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        Assert.True(Define.openTraffic);

        LaunchManager.Leave();
        Assert.False(game.GoOnToMessage(out message));
        Assert.Contains("The server didn't say where you go.", message);
        line.Change = static (_, body) => body;
        game.Press("btn-action3");

        void SendAway(string why)
        {
            line.Say(LogicCmd.PushSystemMessage, new PushSystemMessageProto
                { MessageType = PushSystemMessageType.Kick, MessageContent = why });
            game.RestUntil(() => game.Message != null);
            Assert.Equal(why, game.Message);
            game.Press("btn-confirm");
            game.RestUntil(() => LaunchManager.GetCurrentState() is WaitingLogin && PlayedGame.IsSeen("btn-login"));
        }
    });
}
