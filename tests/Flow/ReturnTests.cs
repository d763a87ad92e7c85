using Engine.Assets;
using Engine.Input;
using Veyra.Protocol;

namespace FlowTests;

public class ReturnTests
{
    static Vector3 Place => PlayerManager.PlayerTransform!.Position;

    static float Turn => PlayerManager.PlayerTransform!.WorldAngles.Y;

    static bool IsTold => UIManager.TryGetPanel<Veyra.Play.Start.ReconnectPanel>(PanelEnum.Reconnect, out _);

    /// Each time he reads that the connection is lost, waits or chooses, and is back.
    [Fact]
    public void Whatever_interrupts_him_he_stands_where_he_stood()
    {
        using var server = new NearServer();
        using var line = new GoBetween(server.Address);
        PlatformService.Address = line.Address;
        using var ada = server.Join("Ada");
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        var start = Place;
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.W));
        game.RestUntil(() => Vector3.Distance(start, Place) > 4, () => $"{start} {Place} {PlayerManager.Controller!.FsmComp.CurrentState}");
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.W));
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.A));
        game.Run(seconds: 0.4);
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.A));
        game.Run(seconds: 2);
        var (place, turn) = (Place, Turn);
        Assert.InRange(MathF.Abs(MathF.Sin(turn * MathF.PI / 180)), 0.7f, 1);

        // The server is started anew. He is the first now, and gets the number of somebody whom he still sees.
        game.RestUntil(static () => PedManager.PedList.Count == 1);
        var number = PedManager.PedList.Keys.Single();
        server.Stop();
        game.RestUntil(() => IsTold);
        server.StartAgain();
        AssertIsBack();
        Assert.Equal(number, DataManager.PlayerEntityId);
        Assert.Same(PlayerManager.Controller, NetEntityManager.Query(number));

        // It stays away, so he is asked, and wants to go on. Meanwhile the game has something to report.
        server.Stop();
        LogUploader.Flush().Forget();
        game.RestUntil(() => game.Message != null);
        Assert.Contains("Can't reach the server.", game.Message);
        server.StartAgain();
        game.Press("btn-confirm");
        AssertIsBack();

        // Nobody hears that the cable is out. It is in again before he has answered.
        line.Pull();
        game.RestUntil(() => IsTold);
        game.RestUntil(() => game.Message != null);
        line.PlugIn();
        game.RestUntil(() => NetManager.isWaitingForReconnect);
        game.Press("btn-confirm");
        AssertIsBack();

        // His machine sleeps for a minute, and the server gives him up.
        game.Sleep(seconds: 61);
        game.RestUntil(() =>
        {
            // Again, since what was still under way may have reached it in this moment.
            server.Clock.Turn(TimeSpan.FromSeconds(61));
            return IsTold;
        });
        AssertIsBack();

        // He puts the window away for a while.
        ManagerCenter.CreateInstance().ApplicationPause(true);
        game.Run(seconds: 2);
        Assert.False(NetManager.IsConnected);
        ManagerCenter.CreateInstance().ApplicationPause(false);
        AssertIsBack();
        line.Pull();
        game.RestUntil(() => IsTold);
        line.PlugIn();
        AssertIsBack();

        // He doesn't want to wait, and comes back later.
        line.Pull();
        game.RestUntil(() => IsTold);
        game.RestUntil(() => UIManager.Open<Veyra.Play.Settings.SettingsPanel>().IsCompleted);
        LaunchManager.Leave();
        line.PlugIn();
        game.GoOnUntil(() => PlayedGame.IsSeen("btn-continue"), upTo: "btn-continue");
        Assert.False(IsTold || UIManager.TryGetPanel<UIPanel>(PanelEnum.Settings, out _));
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        Assert.True(Vector3.Distance(place, Place) < 0.3f, $"{place} {Place}");
        game.RestUntil(static () => !InputManager.IsOff);
        // Behind his back, as he turned it.
        Assert.Equal((turn, turn), (Turn, Veyra.World.Cameras.TPSCameraController.Instance.Yaw), Near);
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.S));
        game.RestUntil(() => Vector3.Distance(place, Place) > 2);

        static bool Near((float, float) a, (float, float) b) => Math.Abs(a.Item1 - b.Item1) < 5 && Math.Abs(a.Item2 - b.Item2) < 5;

        void AssertIsBack()
        {
            game.RestUntil(static () => NetManager.IsConnected && !NetManager.isDisconnected && !IsTold);
            Assert.True(Vector3.Distance(place, Place) < 0.3f, $"{place} {Place}");
            Assert.Null(game.Message);
        }
    }
}
