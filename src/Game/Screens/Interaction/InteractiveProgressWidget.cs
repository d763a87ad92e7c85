/*
 * Passes a progress value and an optional icon on to its view, and keeps no state of its own.
 */
using Engine;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class InteractiveProgressWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.InteractiveProgressWidget;

    public override Type ViewType => typeof(InteractiveProgressWidgetView);

    InteractiveProgressWidgetView View => (InteractiveProgressWidgetView)_baseView!;

    public void SetProgress(float progress) => View.progressDiamondProgress.SetValue(progress);

    /// Without one it keeps that of its document.
    public void SetIcon(string? iconAssetPath)
    {
        // Null and empty count alike as no icon. Otherwise the picture is loaded without the
        // caller waiting for it.
        if (!string.IsNullOrEmpty(iconAssetPath))
            MuiUtil.ShowPicture(View.interactiveGatherIconVector, iconAssetPath).Forget();
    }
}
