using System.Text.Json;
using Veyra.Protocol;

namespace Veyra.Play.Start.Update;

/// Asks the version service whether this program may still play.
[StandIn("a store that brings the newer program: none sells the game")]
static class AppPatchOperation
{
    /// Set by who has reported a lagging game; a newer program may have cured it.
    const string LagFeedback = "LagFeedback";

    /// The server that was asked last.
    static string asked = "";

    /// Where there are several servers he may also go on to the title, and choose another one.
    internal static async Task Run(SplashScreenPanel splash)
    {
        splash.ShowPatchInfo("版本检查");
        await SplashPopUpsPanel.Try("版本信息请求失败", Ask, ServerList.IsOffered ? "继续" : null);
        splash.ShowPatchInfo("");
    }

    /// Before the login on a server that hasn't been asked yet.
    internal static Task AskOnce() => asked == PlatformService.Address ? Task.CompletedTask : Ask();

    static async Task Ask()
    {
        var server = PlatformService.Address;
        var answer = await PlatformService.Ask<AppVersionCheckRes>($"/platform/android/version?vcode={VersionManager.appVersionCode}",
            JsonSerializer.Serialize(new AppVersionCheck(VersionManager.appVersion)), server);
        asked = server;
        VersionManager.close_hot_update = answer.close_hot_update;
        if (int.TryParse(answer.latest_version_code, out var latest) && latest > VersionManager.appVersionCode)
            Preferences.Delete(LagFeedback);
        if (!answer.is_force_update)
            return;
        await SplashPopUpsPanel.Tell("版本更新", Phrase.Of("新的版本需要更新：{0}", answer.latest_version), "退出");
        SplashPopUpsPanel.Quit();
    }
}
