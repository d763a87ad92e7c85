using System.Text.Json;
using Veyra.Protocol;

namespace Veyra.Play.Start.Update;

/// Asks the version service whether this program may still play.
[StandIn("a store that brings the newer program by itself")]
sealed class AppPatchOperation(SplashScreenPanel splash)
{
    /// Set by who has reported a lagging game; a newer program may have cured it.
    const string LagFeedback = "LagFeedback";

    internal async Task Run()
    {
        splash.ShowPatchInfo("版本检查");
        var answer = await SplashPopUpsPanel.TryUntilDone("版本信息请求失败", Ask);
        VersionManager.close_hot_update = answer.close_hot_update;
        if (int.TryParse(answer.latest_version_code, out var latest) && latest > VersionManager.appVersionCode)
            Preferences.Delete(LagFeedback);
        splash.ShowPatchInfo("");
        if (!answer.is_force_update)
            return;
        await SplashPopUpsPanel.Tell("版本更新", Phrase.Of("新的版本需要更新：{0}", answer.latest_version), "退出");
        SplashPopUpsPanel.Quit();
    }

    static Task<AppVersionCheckRes> Ask() => PlatformService.Ask<AppVersionCheckRes>(
        $"/platform/android/version?vcode={VersionManager.appVersionCode}",
        JsonSerializer.Serialize(new AppVersionCheck(VersionManager.appVersion)));
}
