namespace Veyra.Play.Start.Update;

/// <summary>Shows the update screens: version check, the player's agreement and newer packages. Then starts the game.</summary>
public static class Main
{
    public static async Task Start()
    {
        var splash = await SplashPopUpsPanel.TryUntilDone("初始化失败", static () => Task.FromResult(new SplashScreenPanel()));
        // Shows the first picture before the slow steps begin.
        await Frame.Next();
        await SplashPopUpsPanel.TryUntilDone("初始化失败", () => Prepare(splash));
        splash.ShowPatchInfo("游戏初始化中");
        // Shows the new text before the game starts to load.
        await Frame.Next();
        await Veyra.Play.Start.Main.Start(splash.FadeOutSplashScreen);
    }

    static async Task Prepare(SplashScreenPanel splash)
    {
        DeviceGradingManager.Grade();
        if (DataFolder.Fault is { } fault)
            await Warn($"{Phrase.Of("你的玩家文件夹无法写入，这次将以新玩家身份开始。")}\n{fault}");
        if (DeviceGradingManager.deviceGrade == EDeviceGrade.Lowest)
            await Warn("您的设备未达到游戏目前的最低配置要求,游戏体验可能受到影响。每次更新我们都会努力优化游戏的性能，感谢您的耐心！愿您能够在Veyra中尽情畅玩！");
        await VersionManager.CheckAppVersionAsync(splash);
        await SplashServicePanel.CheckPrivacyPolicy();
        await VersionManager.CheckAssetVersion(splash);
        // The program may have become outdated during a long download.
        if (Define.playMode == EPlayMode.Host)
            await VersionManager.CheckAppVersionAsync(splash);
    }

    static async Task Warn(string notice)
    {
        if (!await SplashPopUpsPanel.Ask("系统提示", notice, "继续", "退出"))
            SplashPopUpsPanel.Quit();
    }
}
