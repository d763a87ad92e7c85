using Engine.Assets;
using Engine.Input;
using Veyra.Framework.UI;
using Veyra.Gameplay.Flow;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;
using Vector3 = System.Numerics.Vector3;

namespace FlowTests;

public class ReturnTests
{
    static Vector3 Place => PlayerManager.PlayerTransform!.Position;

    [Fact]
    public void Whatever_interrupts_him_he_stands_where_he_stood()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        var start = Place;
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.W));
        game.GoOnUntil(() => Vector3.Distance(start, Place) > 4);
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.W));
        game.Run(seconds: 2);
        var place = Place;

        server.Stop();
        game.GoOnUntil(() => UIManager.TryGetPanel<Veyra.Gameplay.Modules.UI.ReconnectPanel>(PanelEnum.Reconnect, out _));
        server.StartAgain();
        game.GoOnUntil(IsBack);
        Assert.True(Vector3.Distance(place, Place) < 0.3f, $"{place} {Place}");

        // He is asked when it takes long.
        server.Stop();
        game.GoOnUntil(() => game.Message != null);
        Assert.Contains("与服务器连接失败", game.Message);
        server.StartAgain();
        game.Press("btn-confirm");
        game.GoOnUntil(IsBack);
        Assert.True(Vector3.Distance(place, Place) < 0.3f, $"{place} {Place}");

        LaunchManager.Leave();
        game.GoOnUntil(() => !PlayedGame.IsPlaying);
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        Assert.True(Vector3.Distance(place, Place) < 0.3f, $"{place} {Place}");

        static bool IsBack() => NetManager.IsConnected && !NetManager._isDisconnected && !UIManager.TryGetPanel<Veyra.Gameplay.Modules.UI.ReconnectPanel>(PanelEnum.Reconnect, out _);
    }
}
