/*
 * Shows the version of the assets, or the program's own version if no asset version is set.
 */
namespace Veyra.Play.Start;

public sealed class VersionNumberWidget : UIWidget<VersionNumberWidgetView>
{
    protected override Task OnCreate()
    {
        View.versionNumberLabel.value = Define.assetVersion.Length > 0 ? Define.assetVersion : Define.appVersion;
        return Task.CompletedTask;
    }
}
