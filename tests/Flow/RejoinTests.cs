using Engine.Assets;
using Engine.Input;
using Veyra.Protocol;

namespace FlowTests;

public class RejoinTests
{
    /// <summary>
    /// The server says that the player's loot run is still going on. The player hesitates for longer than the server waits for a silent
    /// client, then gives up the run. The next time, Enter rejoins it.
    /// </summary>
    [Fact]
    public void A_player_can_rejoin_or_give_up_an_unfinished_run()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build())) { Beside = server };
        var runs = 1;
        var entries = 0;
        var run = new UserLogicData { SceneInfo = new() { NowSceneInfo = new() { SceneType = SceneTypeEnumProto.Dungeon } } };
        EventManager.Subscribe(StartEvents.OnUpdateLoadingProgress, percent =>
        {
            if (percent != 10)
                return;
            entries++;
            // Hide the cursor, as after a connection lost during a fight.
            CursorManager.LockCursor();
            if (runs-- > 0)
                NetManager.userLogicData = run;
        });

        Choose(() =>
        {
            game.Click(Key.Escape);
            game.Run(70);
            Assert.True(NetManager.IsConnected);
            game.ClickOn("btn-action2");
        });
        Assert.Equal(2, entries);
        LaunchManager.Leave();
        game.RestUntil(static () => !PlayedGame.IsPlaying);
        runs = 1;
        Choose(() => game.Click(Key.Enter));
        Assert.Equal(3, entries);

        void Choose(Action answer)
        {
            game.GoOnUntil(() => game.Message?.StartsWith("Your mission is still running.") == true);
            answer();
            Assert.Null(game.Message);
            game.GoOnUntil(static () => PlayedGame.IsPlaying);
        }
    }
}
