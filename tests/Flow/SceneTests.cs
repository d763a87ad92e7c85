using Engine.Assets;
using Engine.Input;
using Veyra.Play.Start;
using Veyra.Protocol;

namespace FlowTests;

public class SceneTests
{
    const int City = 1, Room = 2;

    static Vector3 Place => PlayerManager.PlayerTransform!.Position;

    /// <summary>However the player gets into a scene, he must have a body, working keys, and the scene's panels.</summary>
    [Fact]
    public void A_player_always_ends_up_in_the_scene_that_the_server_names()
    {
        using var server = new NearServer();
        using var line = new GoBetween(server.Address);
        PlatformService.Address = line.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        // The server names another scene before the player has seen the city. No flight over the city may hide the loading screen.
        game.GoOnUntil(static () => LaunchManager.GetCurrentState() is PlayEnterGame);
        server.Send(Room);
        game.RestUntil(static () => SceneManager.MainSceneCfgId == Room);
        Assert.False(TeleportToPointManager.IsTeleporting());
        AssertIsIn(Room);
        server.Send(City);
        AssertIsIn(City);
        var corner = Place;

        // A question about the city must not follow the player into the room.
        PopupManager.Show(new PopupInfoConfirm("", PopupManager.Hide, PopupManager.Hide));
        // A teleport ends while the room loads. The loading screen must stay.
        server.Teleport(corner);
        server.Send(Room);
        game.RestUntil(static () => SceneManager.MainSceneCfgId == Room);
        Assert.True(UIManager.TryGetPanel<UIPanel>(PanelEnum.LoadingNew, out _));
        AssertIsIn(Room);
        Assert.False(PopupManager.IsAnyPopupShowing);
        game.RestUntil(static () => NavmeshManager.Ways.Mesh.Find(new Vector3(0, 0, -2), new Vector3(0, 0, 2)).IsComplete);
        server.Send(City);
        AssertIsIn(City);
        Assert.True(Vector3.Distance(corner, Place) < 6, $"{corner} {Place}");

        // The connection breaks while the scene loads, and again after that. Meanwhile the server sends the player back.
        server.Send(Room);
        game.RestUntil(static () => LaunchManager.GetCurrentState() is SwitchScene && SceneManager.MainSceneCfgId != City);
        line.Pull();
        game.Run(seconds: 1);
        line.PlugIn();
        AssertIsIn(Room);
        line.Pull();
        game.RestUntil(static () => NetManager.isDisconnected);
        server.Clock.Turn(TimeSpan.FromSeconds(61));
        server.Send(City);
        line.PlugIn();
        AssertIsIn(City);

        // The server changes its mind faster than the game can load.
        server.Send(Room);
        server.Send(City);
        server.Send(Room);
        AssertIsIn(Room);

        // The player logs out in the room. The title must show the city behind it.
        LaunchManager.Leave();
        game.GoOnUntil(() => PlayedGame.IsSeen("btn-continue"), upTo: "btn-continue");
        Assert.Equal(City, SceneManager.MainSceneCfgId);
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        AssertIsIn(Room);

        // A scene that doesn't exist leads to a message, and the player stays where he is.
        line.Say(LogicCmd.SwitchSceneNtf, new EnterSceneRes
            { SceneCfgId = 99, SceneType = new() { SceneType = SceneTypeEnumProto.Match } });
        game.RestUntil(() => game.Message != null);
        game.Press("btn-confirm");
        AssertIsIn(City);

        void AssertIsIn(int scene)
        {
            game.RestUntil(() => LaunchManager.GetCurrentState() is Shutdown && SceneManager.MainSceneCfgId == scene
                && NetManager.IsConnected && !NetManager.isDisconnected && !NetManager.isReconnecting
                && !TeleportToPointManager.IsTeleporting());
            game.RestUntil(static () => !UIManager.TryGetPanel<UIPanel>(PanelEnum.LoadingNew, out _));
            server.Meet(1, static (_, citizen) => Assert.Equal(citizen.Scene.Unique, DataManager.SceneUnique));
            game.RestUntil(static () => DataManager.IsUpdatingFrame);
            Assert.True(UIManager.TryGetPanel<UIPanel>(PanelEnum.HudDefault, out _));
            Assert.Equal(scene == City ? SceneTypeEnumProto.City : SceneTypeEnumProto.Possession, SceneManager.UniverseType);
            var start = Place;
            Assert.InRange(start.Y, -0.1f, 1);
            Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.W));
            game.RestUntil(() => Vector3.Distance(start, Place) > 0.8f);
            Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.W));
            game.Run(seconds: 0.5);
        }
    }
}
