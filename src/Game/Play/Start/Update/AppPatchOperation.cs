using System.Text.Json;
using Veyra.Protocol;

namespace Veyra.Play.Start.Update;

/// <summary>Asks the version service whether this version of the program may still be used.</summary>
[StandIn("a store that installs new versions, because no store sells the game yet")]
static class AppPatchOperation
{
    /// <summary>
    /// Preference that is set after the player has reported lag. It is deleted for a new version, which may have solved the problem.
    /// </summary>
    const string LagFeedback = "LagFeedback";

    /// <summary>Address of the server that was asked last.</summary>
    static string asked = "";

    /// <summary>
    /// Checks the version. If there are several servers, the player may skip a failed check and choose another server at the title.
    /// </summary>
    internal static async Task Run(SplashScreenPanel splash)
    {
        splash.ShowPatchInfo("版本检查");
        await SplashPopUpsPanel.Try("版本信息请求失败", Ask, ServerList.IsOffered ? "继续" : null);
        splash.ShowPatchInfo("");
    }

    /// <summary>Checks the version before a login, if this server hasn't been asked yet.</summary>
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
