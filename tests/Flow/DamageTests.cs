using Engine.Assets;
using Veyra.Protocol;

namespace FlowTests;

public class DamageTests
{
    /// <summary>
    /// All stored files and the document of the first questions are damaged. The game must show the questions, report that the account is
    /// lost, and continue with a new one.
    /// </summary>
    [Fact]
    public void A_player_can_start_the_game_with_damaged_files()
    {
        var data = Directory.CreateTempSubdirectory("flow").FullName;
        foreach (var file in new[] { "device-id", "store-account", "store-account.key", "LoginInfo" })
            File.WriteAllText(Path.Combine(data, file), "damaged\n");
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new HalfAssets(new ContentFolder(FlowContent.Build()), "Update/SplashScreen/SplashPopUps.uxml"),
            data: data);
        server.Stop();
        Assert.False(game.GoOnToMessage(out var message));
        Assert.Contains("Couldn't check for a new version.", message);
        server.StartAgain();
        game.Press("btn-action3");
        game.GoOnUntil(() => game.Message == null);
        Assert.False(game.GoOnToMessage(out message));
        Assert.Contains(Path.Combine(data, "store-account.damaged"), message);
        game.Press("btn-action3");
        game.GoOnUntil(() => PlayedGame.IsPlaying);
    }
}
