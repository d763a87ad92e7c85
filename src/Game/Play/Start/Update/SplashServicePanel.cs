using Engine.Interface;
using Engine.Platform;

namespace Veyra.Play.Start.Update;

/// <summary>Asks the player to accept the agreement and the privacy policy, once for each version.</summary>
static class SplashServicePanel
{
    const string PrivacyPolicyAcceptedKey = "PrivacyPolicyAccepted";

    /// <summary>Version of the privacy policy. Raise it when the policy allows the game more; players are then asked again.</summary>
    const int PolicyVersion = 2;

    /// <summary>Address of the website with both documents.</summary>
    internal static string Website { get; set; } = "";

    internal static async Task CheckPrivacyPolicy()
    {
        if (Preferences.GetInt(PrivacyPolicyAcceptedKey) == PolicyVersion)
        {
            BeginReports();
            return;
        }
        if (!await Ask())
            SplashPopUpsPanel.Quit();
        Preferences.SetInt(PrivacyPolicyAcceptedKey, PolicyVersion);
        Preferences.Save();
        BeginReports();
        Trace.PostEvent("PrivacyPolicyAccepted");
    }

    static void BeginReports()
    {
        Trace.Init("TapTap", VersionManager.appVersion);
        Trace.SetDeviceInfo(DeviceInfo.OperatingSystem, Reachability.IsMobileData ? "移动数据" : "WiFi", DeviceId.Value);
        Task.Run(CrashReport.Send).Forget();
    }

    /// <summary>Opens a document in the browser. If there is none, shows the address.</summary>
    static void Read(string title, string page)
    {
        var address = $"{Website}/{LocalizationManager.CurLanguageName}/{page}.html";
        if (!Browser.Open(address))
            SplashPopUpsPanel.Tell(title, address, "确认").Forget();
    }

    static async Task<bool> Ask()
    {
        var root = new Root { Name = "SplashService", Order = 90 };
        var view = new SplashServiceView();
        var tree = SplashScreenPanel.Place(root, "SplashService");
        tree.Picking = Picking.Position;
        view.Init(tree);
        var answer = new TaskCompletionSource<bool>();
        view.agreeButton.onClick = () => answer.TrySetResult(true);
        view.declineButton.onClick = () => answer.TrySetResult(false);
        view.userAgreementButton.onClick = static () => Read("用户协议", "user_agreement");
        view.termsOfServiceButton.onClick = static () => Read("隐私政策", "privacy_policy");
        Roots.Show(root);
        try
        {
            return await answer.Task;
        }
        finally
        {
            Roots.Hide(root);
        }
    }
}
