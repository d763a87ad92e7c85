using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.NetModule;
using Veyra.Update;

namespace FlowTests;

public class UpdateTests
{
    /// A program without any files brings them all from the asset host, which is away at first.
    [Fact]
    public void What_is_missing_is_downloaded()
    {
        FlowContent.Build();
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        server.Stop();
        var game = new PlayedGame(null, server.Address);
        game.GoOnUntil(() => game.Message != null);
        Assert.Contains("初始化失败", game.Message);
        server.StartAgain();
        game.Press("btn-action3");

        game.GoOnUntil(() => game.Message != null);
        Assert.Matches(@"发现\d+个文件需要更新，总计[\d.]+ 兆字节", game.Message);
        Assert.True(PlayedGame.IsRead("下载 Download"));
        game.Press("btn-action3");
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        Assert.Equal(EPlayMode.Host, Define.playMode);
        Assert.StartsWith("v", VersionManager.assetVersion);
        // Each lies in another package.
        Assert.All(["Layers.asset", "Fonts/Regular.otf", "Audio/Music_Play.sound"], static asset => Assert.True(LoaderManager.ContainsKey(asset), asset));
    }
}
