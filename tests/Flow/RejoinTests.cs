using Engine.Assets;
using Veyra.Protocol;

namespace FlowTests;

public class RejoinTests
{
    /// The server says that a run of his goes on. He gives it up, and enters anew; the next time he rejoins it.
    [Fact]
    public void Whoever_left_an_unfinished_run_chooses_whether_to_go_on()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        var runs = 1;
        var entries = 0;
        var run = new UserLogicData { SceneInfo = new() { NowSceneInfo = new() { SceneType = SceneTypeEnumProto.Dungeon } } };
        EventManager.Subscribe(StartEvents.OnUpdateLoadingProgress, percent =>
        {
            if (percent != 10)
                return;
            entries++;
            if (runs-- > 0)
                NetManager.userLogicData = run;
        });

        Choose("btn-action2");
        Assert.Equal(2, entries);
        LaunchManager.Leave();
        game.RestUntil(static () => !PlayedGame.IsPlaying);
        runs = 1;
        Choose("btn-action3");
        Assert.Equal(3, entries);

        void Choose(string button)
        {
            game.GoOnUntil(() => game.Message?.StartsWith("Your mission is still running.") == true);
            Assert.True(game.Press(button));
            game.GoOnUntil(static () => PlayedGame.IsPlaying);
            Assert.Null(game.Message);
        }
    }
}
