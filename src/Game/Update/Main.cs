using Veyra.Framework.Core;

namespace Veyra.Update;

/// The way from the first picture to the game: the version check, the player's agreement, newer packages.
public static class Main
{
    public static async Task Start()
    {
        var splash = await SplashPopUpsPanel.TryUntilDone("初始化失败", static () => Task.FromResult(new SplashScreenPanel()));
        await VersionManager.CheckAppVersionAsync(splash);
        await SplashServicePanel.CheckPrivacyPolicy();
        await VersionManager.CheckAssetVersion(splash);
        // A long download may have outlasted this version.
        if (Define.playMode == EPlayMode.Host)
            await VersionManager.CheckAppVersionAsync(splash);
        splash.ShowPatchInfo("游戏初始化中！");
        await Gameplay.Main.Start(splash.FadeOutSplashScreen);
    }
}
