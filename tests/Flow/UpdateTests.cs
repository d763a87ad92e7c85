/*
 * Starts the game without a content folder while its server is stopped, and follows two messages
 * in turn: the failed start, then the offer to download. The server runs again before the first
 * press of btn-action3, so that the retry finds it.
 */
using Veyra.Play.Start.Update;
using Veyra.Protocol;

namespace FlowTests;

public class UpdateTests
{
    /// <summary>A program without any files downloads them from the asset host, which is down at first.</summary>
    [Fact]
    public void Missing_files_are_downloaded()
    {
        FlowContent.Build();
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        server.Stop();
        var game = new PlayedGame(null, server.Address);
        game.GoOnUntil(() => game.Message != null);
        Assert.Contains("The game couldn't start.", game.Message);
        server.StartAgain();
        game.Press("btn-action3");

        // The press must have cleared the first message, or this wait would end at once on the old
        // text.
        game.GoOnUntil(() => game.Message != null);
        Assert.Matches(@"Files to update: \d+ \([\d.]+ MB\)", game.Message);
        Assert.True(PlayedGame.IsRead("Download"));
        game.Press("btn-action3");
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        Assert.Equal(EPlayMode.Host, Define.playMode);
        Assert.StartsWith("v", VersionManager.assetVersion);
        // Three assets, each from another package.
        Assert.All(["Layers.asset", "Fonts/Regular.otf", "Audio/Music/Calm_Pad.sound"],
            static asset => Assert.True(LoaderManager.ContainsKey(asset), asset));
    }
}
