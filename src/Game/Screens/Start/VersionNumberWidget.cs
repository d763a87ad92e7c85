/*
 * Writes the version into its label once, on creation: the asset version, or the app version as
 * long as the asset version is empty.
 */
using Veyra.Framework.Core;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class VersionNumberWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.VersionNumberWidget;

    public override Type ViewType => typeof(VersionNumberWidgetView);

    protected override Task OnCreate()
    {
        ((VersionNumberWidgetView)_baseView!).versionNumberLabel.value = Define.assetVersion.Length > 0 ? Define.assetVersion : Define.appVersion;
        return Task.CompletedTask;
    }
}
