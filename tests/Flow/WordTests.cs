/*
 * Plays one game through a GoBetween, which can drop, replace or add messages on their way from
 * the server. The steps build on each other: a dismissal at the title, another during LoadScene, a
 * reply held back, a scene named late and a scene not named. Each must end in a message or, for
 * the late scene, in play.
 */
using Engine.Assets;
using Veyra.Framework.Core;
using Veyra.Gameplay.Flow;
using Veyra.NetModule;

namespace FlowTests;

public class WordTests
{
    /// It sends him away at the title and while the city loads, falls silent, names his scene late, and at last never.
    [Fact]
    public void He_hears_what_the_server_says_on_the_way()
    {
        using var server = new NearServer();
        using var line = new GoBetween(server.Address);
        PlatformService.Address = line.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => PlayedGame.IsSeen("btn-continue"), upTo: "btn-continue");
        SendAway("Somebody else plays with your account.");
        game.GoOnUntil(() => LaunchManager.GetCurrentState() is LoadScene);
        SendAway("No pets in the city.");

        // Null drops the message, while returning body passes it on unchanged.
        line.Change = static (header, body) => (header.Module, header.Command) == ((byte)ModuleCmd.Logic, 202) ? null : body;
        Assert.False(game.GoOnToMessage(out var message));
        Assert.Contains("服务器没有回应", message);
        game.Press("btn-action3");

        byte[]? scene = null;
        line.Change = (header, body) =>
        {
            if ((header.Module, header.Command) != ((byte)ModuleCmd.Gateway, 50))
                return body;
            scene = body;
            // The game gets an empty body that names no scene; the real one is kept for Say
            // further down.
            return [];
        };
        game.GoOnUntil(() => scene != null);
        game.Run(seconds: 1);
        Assert.False(PlayedGame.IsPlaying);
        var named = new UserLogicData();
        named.Unmarshal(scene!, 0, scene!.Length);
        line.Say(ModuleCmd.Logic, 100, named);
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        Assert.False(Define.openTraffic);

        // The second filter is still set, so the scene is emptied again on the next entry. Nothing
        // is said afterwards this time, and the wait runs out.
        LaunchManager.Leave();
        Assert.False(game.GoOnToMessage(out message));
        Assert.Contains("等待服务器推送进入场景消息超时", message);

        void SendAway(string why)
        {
            line.Say(ModuleCmd.Logic, 102, new PushSystemMessageProto { MessageType = PushSystemMessageType.Kick, MessageContent = why });
            game.RestUntil(() => game.Message != null);
            Assert.Equal(why, game.Message);
            game.Press("btn-confirm");
            game.RestUntil(() => LaunchManager.GetCurrentState() is WaitingLogin && PlayedGame.IsSeen("btn-login"));
        }
    }
}
