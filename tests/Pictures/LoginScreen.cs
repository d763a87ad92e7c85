/*
 * Assembles the login screen from separate layouts: the splash screen comes first, because the
 * other widgets are placed into its named slots. Server name, download progress and version get
 * fixed values, so the picture doesn't depend on a server or a download.
 */
using Engine.Interface;

namespace PicturesTests;

public class LoginScreen : InterfacePicture
{
    protected override void Build()
    {
        ShowGround();
        var login = Place("Start/SplashScreen");
        Place("Start/FuntionBarWidget", login, "gp-funtionBar");
        Find<MLabel>(Place("Start/ServerNameWidget", login, "gp-serverName"), "txt-servername").Text = "Harbour 1";
        Place("Start/Tap2ContinueWidget", login, "gp-tap2Continue");
        Find<MProgressBar>(Place("Start/UpdateDownloadingWidget", login, "gp-updateDownloading"), "prob-downloadProb").SetValue(0.5f);
        Place("Start/AgeTipWidget", login, "gp-ageTip");
        Place("Start/ApprovalDocWidget", login, "gp-approvalDoc");
        Place("Start/SplashMobileTipWidget", login, "gp-mobileTip");
        Find<MLabelPro>(Place("Start/VersionNumberWidget", login, "gp-ver"), "txt-versionNumber").value = "1.0.4";
    }
}
