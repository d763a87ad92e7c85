namespace Veyra.Play.Offers;

public sealed class InteractiveProgressWidget : UIWidget<InteractiveProgressWidgetView>
{
    public void SetProgress(float progress) => View.progressDiamondProgress.SetValue(progress);

    /// Without one it keeps that of its document.
    public void SetIcon(string? iconAssetPath)
    {
        if (!string.IsNullOrEmpty(iconAssetPath))
            MuiUtil.ShowPicture(View.interactiveGatherIconVector, iconAssetPath).Forget();
    }
}
